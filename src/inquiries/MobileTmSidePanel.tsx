import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useState} from 'react';
import {KeyboardAvoidingView, ScrollView, StyleSheet, Text, View} from 'react-native';
import {UNNAMED_INQUIRER} from '@/chat/inquirer/inquirerFields';
import {getLocalImageSource} from '@/core/images';
import {Picture} from '@/device/views/Picture';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {messageKeyOf} from '@/state/workspace/inquiries/messageRows';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {font, ms, palette} from '@/ui/tokens';
import {FlagAndLevel, TagChips} from './BuyerMarks';
import {MessageSearch} from './conversation/MessageSearch';
import {useBackToConversation} from './useBackToConversation';

/** Who the open conversation is with, its tags, and the search in it. */
export function MobileTmSidePanel({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const inquirer = useNavigationContext(workspace => workspace.selectedAliInquirer);
  const goBack = useBackToConversation(navigation);
  // Undefined while nothing is searched for.
  const [query, setQuery] = useState<string>();
  const section = [styles.section, {borderColor: Colors.BORDER_1}];
  const label = [styles.label, {color: Colors.TEXT_1}];
  const chevron = <ChevronRight size={ms(18)} color={Colors.TEXT_3} />;

  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      <GeneralMobileHeader title="聊天信息" backIcon={<LeftReturn />} onBackPress={goBack} />
      {query === undefined ? (
        <ScrollView>
          {!!inquirer?.ali_inquirer_id && (
            <GeneralPressable
              onPress={() => navigation?.navigate(MOBILE_ROUTES.ALI.MENU)}
              style={[section, styles.row]}
            >
              <InquirerAvatar name={inquirer.inquirer_name} size={ms(48)} />
              <View style={styles.grown}>
                <Text numberOfLines={1} style={[label, styles.name]}>
                  {inquirer.inquirer_name || UNNAMED_INQUIRER}
                </Text>
                <FlagAndLevel inquirer={inquirer} />
              </View>
              {chevron}
            </GeneralPressable>
          )}
          <View style={section}>
            <Text role="heading" style={label}>
              标签
            </Text>
            {inquirer?.tagList.length ? (
              <TagChips tags={inquirer.tagList} />
            ) : (
              <Text style={[styles.none, {color: Colors.TEXT_2}]}>无标签</Text>
            )}
          </View>
          <GeneralPressable onPress={() => setQuery('')} style={[section, styles.row]}>
            <Picture source={getLocalImageSource('icon/find_history.png')} style={styles.icon} />
            <Text style={[label, styles.grown]}>查找聊天记录</Text>
            {chevron}
          </GeneralPressable>
        </ScrollView>
      ) : (
        <MessageSearch
          inquirerName={inquirer?.inquirer_name}
          query={query}
          onSearch={setQuery}
          onPick={message =>
            navigation?.navigate(MOBILE_ROUTES.ALI.DETAIL, {
              targetMessageId: messageKeyOf(message),
            })
          }
        />
      )}
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  section: {gap: ms(12), padding: ms(16), borderBottomWidth: 1},
  row: {flexDirection: 'row', alignItems: 'center'},
  grown: {flex: 1, minWidth: 0},
  label: {fontSize: ms(15), lineHeight: ms(22)},
  name: {fontSize: font.base, fontWeight: '600'},
  none: {fontSize: font.sm, lineHeight: ms(20)},
  icon: {width: ms(20), height: ms(20)},
});
