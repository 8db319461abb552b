import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useState} from 'react';
import {ActivityIndicator, ScrollView, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {isPureWeb} from '@/core/platform';
import {Picture} from '@/device/Picture';
import {useWriteComposerText} from '@/state/chat/useComposerText';
import {useOpenInquiry} from '@/state/destinations/useOpenInquiry';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {Conversation} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {InquirerAvatar} from '@/ui/InquirerAvatar';
import {font, ms} from '@/ui/tokens';
import {InquirerChooser} from './inquirer/InquirerChooser';
import {
  INQUIRER_FIELDS,
  inquirerValue,
  isLinked,
  UNNAMED_INQUIRER,
  type InquirerField,
} from './inquirer/inquirerFields';
import {InquirerInfoSheet} from './inquirer/InquirerInfoSheet';
import {useBackToChat, type ChatMenuProps} from './inquirer/useBackToChat';
import {useInquirerLink, type InquirerLink} from './inquirer/useInquirerLink';

/** Whether the open chat is about a buyer of the inbox, and about whom. */
export function MobileChatAliMenu(props: ChatMenuProps) {
  const chat = useNavigationContext(workspace => workspace.selectedConversation);
  const link = useInquirerLink('append');
  const handleNavigateBack = useBackToChat(props);
  const openInquiry = useOpenInquiry(props.navigation);
  const writeComposerText = useWriteComposerText();
  const [field, setField] = useState<InquirerField>();
  if (isPureWeb()) return null;

  const handleStartBackgroundCheck = (prompt: string) => {
    writeComposerText(prompt);
    setField(undefined);
    handleNavigateBack();
  };

  return (
    <View style={styles.screen}>
      <GeneralMobileHeader title="阿里TM会话信息" backIcon={<LeftReturn />} onBackPress={handleNavigateBack} />
      <ScrollView contentContainerStyle={styles.content}>
        {chat && isLinked(chat) ? (
          <>
            <LinkedInquirer
              name={chat.inquirer_name}
              link={link}
              // The inquiry page shows that conversation already, beneath the chat.
              onOpen={props.inAliChat ? undefined : () => openInquiry(String(chat.ali_inquirer_id))}
            />
            <Details chat={chat} handleOpenInfoMenu={setField} />
          </>
        ) : (
          <NoInquirer link={link} />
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

interface LinkedInquirerProps {
  name: string | undefined;
  link: InquirerLink;
  onOpen: (() => void) | undefined;
}

function LinkedInquirer({name, link, onOpen}: LinkedInquirerProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.section}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        关联的 阿里TM 会话
      </Text>
      <View style={styles.row}>
        <GeneralPressable
          disabled={!onOpen}
          disabledOpecity={1}
          onPress={onOpen}
          style={[styles.row, styles.inquirer, {backgroundColor: Colors.BG_2}]}
        >
          <InquirerAvatar name={name} size={ms(40)} />
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {name || UNNAMED_INQUIRER}
          </Text>
          {onOpen && <ChevronRight size={ms(18)} color={Colors.TEXT_3} />}
        </GeneralPressable>
        <GeneralPressable
          aria-label="取消关联"
          aria-busy={link.isBusy}
          onPress={link.unlink}
          style={[styles.button, styles.unlink, {borderColor: Colors.BORDER_2}]}
        >
          {link.isBusy ? (
            <ActivityIndicator size="small" color={Colors.ALI_1} />
          ) : (
            <Picture source={getLocalImageSource('icon/link_break.png')} style={styles.icon} />
          )}
        </GeneralPressable>
      </View>
    </View>
  );
}

interface DetailsProps {
  chat: Conversation;
  handleOpenInfoMenu: (field: InquirerField) => void;
}

function Details({chat, handleOpenInfoMenu}: DetailsProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.section}>
      <View>
        <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
          询盘人信息
        </Text>
        <Text style={[styles.hint, {color: Colors.TEXT_2}]}>点击信息发起背调</Text>
      </View>
      <View style={[styles.details, {backgroundColor: Colors.BG_2}]}>
        {INQUIRER_FIELDS.map(field => (
          <GeneralPressable
            key={field.key}
            onPress={() => handleOpenInfoMenu(field)}
            style={[styles.row, styles.detail]}
          >
            <Text style={[styles.text, {color: Colors.TEXT_2}]}>{field.label}</Text>
            <Text numberOfLines={1} style={[styles.text, styles.value, {color: Colors.TEXT_1}]}>
              {inquirerValue(chat, field) || '-'}
            </Text>
          </GeneralPressable>
        ))}
      </View>
    </View>
  );
}

function NoInquirer({link}: {link: InquirerLink}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.section}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_3}]}>
        未关联阿里TM会话
      </Text>
      <GeneralPressable
        aria-label="关联阿里TM会话"
        aria-busy={link.isBusy}
        onPress={link.openLinkInquirerDialog}
        style={[styles.row, styles.button, {borderColor: Colors.BORDER_2}]}
      >
        {link.isBusy ? (
          <ActivityIndicator size="small" color={Colors.ALI_1} />
        ) : (
          <>
            <Picture source={getLocalImageSource('icon/link.png')} style={styles.icon} />
            <Text style={[styles.text, {color: Colors.TEXT_1}]}>关联阿里TM会话</Text>
          </>
        )}
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: '#ffffff'},
  content: {gap: ms(24), paddingHorizontal: ms(16), paddingTop: ms(8), paddingBottom: ms(48)},
  section: {gap: ms(12)},
  title: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '600'},
  hint: {fontSize: font.xs, lineHeight: ms(18)},
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(12)},
  inquirer: {flex: 1, padding: ms(12), borderRadius: 12},
  name: {flex: 1, fontSize: font.base, lineHeight: ms(22), fontWeight: '500'},
  button: {alignItems: 'center', justifyContent: 'center', minHeight: 48, borderWidth: 1, borderRadius: 12},
  unlink: {width: 48},
  icon: {width: ms(20), height: ms(20)},
  details: {borderRadius: 12, overflow: 'hidden'},
  detail: {minHeight: 48, paddingHorizontal: ms(16)},
  text: {fontSize: font.sm, lineHeight: ms(20)},
  value: {flex: 1, textAlign: 'right'},
});
