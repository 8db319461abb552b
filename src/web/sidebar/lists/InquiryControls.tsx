import {ActivityIndicator, Image, StyleSheet, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {AliTmStatusMenu} from '@/inquiries/AliTmStatusMenu';
import {useHardRefresh} from '@/inquiries/list/useHardRefresh';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

/** Whether the seller is signed in to the inbox. */
export function InboxStatusBar() {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.bar, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
      <AliTmStatusMenu getAvatarBackgroundColor={getAvatarBackgroundColor} />
    </View>
  );
}

export function RefreshInquirersButton() {
  const {Colors} = useThemeContext();
  const {refreshing, enabled, onRefresh} = useHardRefresh();
  return (
    <GeneralPressable
      aria-label="刷新"
      aria-busy={refreshing}
      disabled={refreshing || !enabled}
      // Each further stretch of the list would make it blink.
      disabledOpecity={1}
      hoverType="opacity"
      onPress={onRefresh}
      style={styles.button}
    >
      {refreshing ? (
        <ActivityIndicator color={Colors.ALI_1} />
      ) : (
        <Image source={getLocalImageSource('icon/ali_refresh.png')} style={styles.picture} />
      )}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  bar: {alignItems: 'center', justifyContent: 'center', minHeight: 36, borderWidth: 1, borderRadius: 999},
  button: {width: 40, height: 40, justifyContent: 'center', borderRadius: 12},
  picture: {width: 40, height: 40},
});
