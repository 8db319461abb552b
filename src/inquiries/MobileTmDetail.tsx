import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Ellipsis from 'lucide-react-native/icons/ellipsis';
import {useCallback} from 'react';
import {KeyboardAvoidingView, StyleSheet, Text, View} from 'react-native';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useStepBack} from '@/navigation/place/useStepBack';
import {CUSTOMER_INFO_VIEW, LIST_VIEW} from '@/state/workspace/mobileViews';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {CountryFlag, getCountryCode} from '@/ui/pictures/CountryFlag';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {font, ms, palette} from '@/ui/tokens';
import {LevelIcon} from './BuyerMarks';
import {OpenConversation} from './conversation/OpenConversation';
import {useInquirerChat} from './conversation/useInquirerChat';
import {useQuickActions} from './conversation/useQuickActions';
import type {MessageTarget} from './conversation/useScrollAlong';

interface MobileTmDetailProps {
  navigation?: MobileNavigation;
  route?: {params?: MessageTarget};
  /** Shows the inquirer's chat where there is no navigator to do it. */
  onOpenChat?: () => void;
}

/** The conversation with the buyer who is selected in the workspace. */
export function MobileTmDetail({navigation, route, onOpenChat}: MobileTmDetailProps) {
  const openChat = useCallback(
    () => (navigation ? navigation.navigate(MOBILE_ROUTES.ALI.CHAT_DETAIL) : onOpenChat?.()),
    [navigation, onOpenChat],
  );
  const [jump, isJumping] = useInquirerChat();
  const actions = useQuickActions(jump, openChat, '开始背调');
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.screen}>
      <Header navigation={navigation} />
      <OpenConversation {...actions} isJumping={isJumping} target={route?.params} />
    </KeyboardAvoidingView>
  );
}

function Header({navigation}: Pick<MobileTmDetailProps, 'navigation'>) {
  const {Colors} = useThemeContext();
  const store = useWorkspaceStore();
  const stepBack = useStepBack();

  const goBack = () => {
    navigation?.goBack();
    stepBack(() => store.getState().setMobileNavState(LIST_VIEW));
  };
  const openSidePanel = () => navigation?.navigate(MOBILE_ROUTES.ALI.SIDE_PANEL);

  return (
    <GeneralMobileHeader
      style={styles.header}
      customContent={
        <>
          <GeneralPressable aria-label="返回" onPress={goBack} style={styles.button}>
            <LeftReturn />
          </GeneralPressable>
          <InquirerCard navigation={navigation} />
          {navigation ? (
            <GeneralPressable aria-label="聊天信息" onPress={openSidePanel} style={styles.button}>
              <Ellipsis size={ms(22)} color={Colors.TEXT_1} />
            </GeneralPressable>
          ) : (
            <View style={styles.button} />
          )}
        </>
      }
    />
  );
}

/** Leads to the customer's information. */
function InquirerCard({navigation}: Pick<MobileTmDetailProps, 'navigation'>) {
  const {Colors} = useThemeContext();
  const inquirer = useNavigationContext(workspace => workspace.selectedAliInquirer);
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const {inquirer_name: name = '', countryStyle, levelTagIcon = ''} = inquirer ?? {};

  function openCustomerInfo() {
    navigation?.navigate(MOBILE_ROUTES.ALI.MENU);
    setMobileNavState(CUSTOMER_INFO_VIEW);
  }

  return (
    <GeneralPressable
      aria-label={`${name} 客户信息`}
      onPress={openCustomerInfo}
      style={[styles.card, {backgroundColor: Colors.BG_3}]}
    >
      <InquirerAvatar name={name} fallback="I" size={ms(24)} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
          {name}
        </Text>
        {!!(getCountryCode(countryStyle) || levelTagIcon) && (
          <View style={styles.marks}>
            <CountryFlag countryStyle={countryStyle} />
            <LevelIcon address={levelTagIcon} />
          </View>
        )}
      </View>
      <View style={styles.chevron}>
        <ChevronRight size={16} color={Colors.TEXT_2} />
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  header: {justifyContent: 'space-between', paddingHorizontal: ms(10)},
  button: {width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(8),
    maxWidth: '70%',
    minHeight: 48,
    paddingHorizontal: ms(12),
    borderRadius: 24,
  },
  texts: {flexShrink: 1, minWidth: 0},
  name: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '700'},
  chevron: {width: 16},
  marks: {flexDirection: 'row', alignItems: 'center', gap: 4, height: 20},
});
