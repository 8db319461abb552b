import {StyleSheet, Text, View} from 'react-native';
import {useOwnBackStep} from '@/device/input/systemBack';
import type {MobileNavigation} from '@/navigation/navigate';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {formatBytes} from '@/core/formatBytes';
import {SettingsCard} from './SettingsCard';
import {SettingsColumn, SettingsPage, useBackToMenu} from './SettingsPage';
import {useChatCacheSize} from './useChatCacheSize';

/** How much room the chats take on the device, and the way to free it. */
export function MobileStoragePage({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const {bytes, isClearing, clear} = useChatCacheSize();
  const goBack = useBackToMenu(navigation);
  // At a path of its own the browser's history is the way back.
  useOwnBackStep(goBack, useIsInFront() && navigation !== undefined);

  return (
    <SettingsPage title="存储空间" onBack={goBack}>
      <SettingsColumn>
        <SettingsCard>
          <View style={styles.content}>
            <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
              聊天缓存
            </Text>
            <Text aria-live="polite" style={[styles.size, {color: Colors.TEXT_2}]}>
              {bytes === undefined ? '正在统计缓存数据...' : `聊天缓存总占用：${formatBytes(bytes)}`}
            </Text>
            <GeneralPressable
              hoverType="opacity"
              disabled={isClearing}
              disabledOpecity={0.6}
              onPress={() => void clear()}
              style={[styles.button, {backgroundColor: Colors.BRAND_1}]}
            >
              <Text style={styles.buttonText}>{isClearing ? '清除中...' : '清除聊天缓存'}</Text>
            </GeneralPressable>
          </View>
        </SettingsCard>
      </SettingsColumn>
    </SettingsPage>
  );
}

const styles = StyleSheet.create({
  content: {padding: 16, gap: 8},
  title: {fontSize: 16, lineHeight: 22, fontWeight: '600'},
  size: {fontSize: 14, lineHeight: 20},
  button: {height: 46, marginTop: 8, alignItems: 'center', justifyContent: 'center', borderRadius: 14},
  buttonText: {fontSize: 16, lineHeight: 20, fontWeight: '500', color: palette.white},
});
