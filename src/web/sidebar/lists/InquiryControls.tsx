import {Image, StyleSheet, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {AliTmStatusMenu} from '@/inquiries/AliTmStatusMenu';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

export const logInquirersFailure = (failure: unknown): void => console.error('刷新询盘人列表失败:', failure);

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
  const refresh = useNavigationContext(workspace => workspace.hardRefreshAliInquirerList);
  return (
    <GeneralPressable
      aria-label="刷新"
      hoverType="opacity"
      onPress={() => refresh().catch(logInquirersFailure)}
      style={styles.button}
    >
      <Image source={getLocalImageSource('icon/ali_refresh.png')} style={styles.picture} />
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  bar: {alignItems: 'center', justifyContent: 'center', minHeight: 36, borderWidth: 1, borderRadius: 999},
  button: {borderRadius: 12},
  picture: {width: 40, height: 40},
});
