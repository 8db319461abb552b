import {useState} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {addToComposer} from '@/state/chat/composerDrafts';
import {useOpenInquiry} from '@/state/destinations/useOpenInquiry';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {LeftReturn} from '@/ui/icons';
import {ms, palette} from '@/ui/tokens';
import {InquirerChooser} from './inquirer/InquirerChooser';
import {inquirerValue, isLinked, type InquirerField} from './inquirer/inquirerFields';
import {InquirerInfoSheet} from './inquirer/InquirerInfoSheet';
import {InquirerDetails, LinkedInquirer, NoInquirer} from './inquirer/InquirerSections';
import {useBackToChat, type ChatMenuProps} from './inquirer/useBackToChat';
import {useInquirerLink} from './inquirer/useInquirerLink';

/** Whether the open chat is about a buyer of the inbox, and about whom. */
export function MobileChatAliMenu(props: ChatMenuProps) {
  const chat = useNavigationContext(workspace => workspace.selectedConversation);
  const link = useInquirerLink('append');
  const handleNavigateBack = useBackToChat(props);
  const [isOpening, openInquiry] = useOpenInquiry(props.navigation);
  const [field, setField] = useState<InquirerField>();
  if (isPureWeb()) return null;

  const handleStartBackgroundCheck = (prompt: string) => {
    if (chat) addToComposer(chat.id, {text: prompt});
    setField(undefined);
    handleNavigateBack();
  };

  return (
    <View style={styles.screen}>
      <GeneralMobileHeader
        title="阿里TM会话信息"
        backIcon={<LeftReturn />}
        onBackPress={handleNavigateBack}
      />
      <ScrollView contentContainerStyle={styles.content}>
        {chat && isLinked(chat) ? (
          <>
            <LinkedInquirer
              title="关联的 阿里TM 会话"
              name={chat.inquirer_name}
              isOpening={isOpening}
              link={link}
              // The inquiry page shows that conversation already, beneath the chat.
              onOpen={props.inAliChat ? undefined : () => openInquiry(String(chat.ali_inquirer_id))}
            />
            <InquirerDetails chat={chat} handleOpenInfoMenu={setField} />
          </>
        ) : (
          <NoInquirer title="未关联阿里TM会话" link={link} />
        )}
      </ScrollView>
      <InquirerChooser link={link} />
      <InquirerInfoSheet
        field={field}
        value={field ? inquirerValue(chat, field) : ''}
        onBackgroundCheck={handleStartBackgroundCheck}
        onClose={() => setField(undefined)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  content: {gap: ms(24), paddingHorizontal: ms(16), paddingTop: ms(8), paddingBottom: ms(48)},
});
