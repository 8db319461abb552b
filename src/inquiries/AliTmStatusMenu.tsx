import LogOut from 'lucide-react-native/icons/log-out';
import {useState} from 'react';
import {StyleSheet, Text, View, type Role, type StyleProp, type ViewStyle} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {triggerOneTalkLogoutEvent, triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {useOneTalkLoginState, type OneTalkLoginState} from '@/onetalk/loginState';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {colors} from '@/ui/designTokens';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {MenuEntry, POPOVER_PANEL} from '@/ui/layers/Menu';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {useResponsive} from '@/ui/responsive';
import {font, ms, palette} from '@/ui/tokens';

const GREY = '#6b7280';

interface AliTmStatusMenuProps {
  /** Without it nothing is drawn. */
  getAvatarBackgroundColor?: (name: string) => string;
  containerStyle?: StyleProp<ViewStyle>;
  /** Where the control stands on the screen. */
  menuAlignment?: 'left' | 'right';
  accessibilityRole?: Role;
}

function statusOf({isLoggedIn, isSignedOut}: OneTalkLoginState): {label: string; word?: string} {
  if (isLoggedIn) return {label: '已登录国际站'};
  if (isSignedOut) return {label: '未登录国际站', word: '未登录'};
  // A browser has no inbox page to wait for.
  if (isPureWeb()) return {label: '未连接国际站', word: '未连接'};
  return {label: '正在连接国际站', word: '连接中'};
}

/** Shows whether the seller is signed in to the inbox, and leads to signing in or out. */
export function AliTmStatusMenu({
  getAvatarBackgroundColor,
  containerStyle,
  menuAlignment = 'left',
  accessibilityRole = 'button',
}: AliTmStatusMenuProps) {
  const {Colors} = useThemeContext();
  const isMobile = useResponsive(screen => screen.isMobile);
  const state = useOneTalkLoginState();
  const {isLoggedIn, isSignedOut, name} = state;
  const {label, word} = statusOf(state);
  const [isOpen, setIsOpen] = useState(false);
  if (!getAvatarBackgroundColor) return null;

  const signOut = () => {
    setIsOpen(false);
    triggerOneTalkLogoutEvent();
  };

  return (
    <GeneralPopover
      visible={isOpen && isLoggedIn}
      onOpenChange={setIsOpen}
      placement={menuAlignment === 'right' ? 'bottom-end' : 'bottom'}
      offset={4}
      contentStyle={POPOVER_PANEL}
      content={
        <MenuEntry isForFinger icon={LogOut} label="退出登录" color={Colors.RED_DARK} onPress={signOut} />
      }
    >
      <GeneralPressable
        role={accessibilityRole}
        aria-label={label}
        hoverType="opacity"
        onPress={() => (isLoggedIn ? setIsOpen(true) : triggerOneTalkShowWebViewEvent())}
        style={[styles.control, containerStyle]}
      >
        {isLoggedIn ? (
          <>
            <InquirerAvatar name={name} size={ms(32)} color={name ? getAvatarBackgroundColor(name) : GREY}>
              <View style={styles.online} />
            </InquirerAvatar>
            {!isMobile && !!name && (
              <Text numberOfLines={1} style={[styles.text, styles.name, {color: Colors.TEXT_1}]}>
                {name}
              </Text>
            )}
          </>
        ) : (
          <>
            <View aria-hidden style={[styles.offline, !isSignedOut && styles.unknown]} />
            <Text style={[styles.text, {color: GREY}]}>{word}</Text>
          </>
        )}
      </GeneralPressable>
    </GeneralPopover>
  );
}

const styles = StyleSheet.create({
  control: {flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, paddingHorizontal: 6},
  online: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 12,
    height: 12,
    borderRadius: 6,
    borderWidth: 2,
    borderColor: palette.white,
    backgroundColor: 'rgba(54, 193, 26, 1)',
  },
  unknown: {backgroundColor: GREY},
  offline: {width: 8, height: 8, borderRadius: 4, backgroundColor: colors.semantic.error[500]},
  text: {fontSize: font.sm, lineHeight: ms(20)},
  name: {flexShrink: 1, maxWidth: 120, fontWeight: '500'},
});
