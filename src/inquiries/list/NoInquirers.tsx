import {StyleSheet, Text, View} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {useOneTalkLoginState} from '@/onetalk/loginState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {StatusLine} from '@/ui/states/StatusLine';
import {font, ms} from '@/ui/tokens';

/** The inbox page cannot stand inside a browser's page. */
export const READ_ELSEWHERE = '请在手机App或桌面端查看阿里TM的询盘';

interface NoInquirersProps {
  isSearch: boolean;
  /** The inbox page may list more. */
  isSearching: boolean;
}

/** Stands where the list of conversations has no rows. */
export function NoInquirers({isSearch, isSearching}: NoInquirersProps) {
  const {Colors} = useThemeContext();
  const phase = useNavigationContext(workspace => workspace.aliInquirersPhase);
  const isWhole = useNavigationContext(workspace => workspace.aliInquirersEnd === 'reached');
  const refresh = useNavigationContext(workspace => workspace.refreshAliInquirerList);
  const {isSignedOut} = useOneTalkLoginState();
  if (isSignedOut) {
    return (
      <View style={styles.space}>
        <Text style={[styles.text, {color: Colors.TEXT_2}]}>未登录国际站，登录后可查看询盘人</Text>
        <GeneralPressable
          role="button"
          onPress={triggerOneTalkShowWebViewEvent}
          style={[styles.button, {borderColor: Colors.ALI_1}]}
        >
          <Text style={[styles.text, {color: Colors.ALI_1}]}>登录国际站</Text>
        </GeneralPressable>
      </View>
    );
  }
  if (isPureWeb()) return <EmptyNote text={READ_ELSEWHERE} />;
  if (!isSearch || phase !== 'read')
    return <EmptyState phase={phase} text="暂无询盘人数据" onRetry={refresh} />;
  if (isSearching) return <StatusLine isBusy isStacked text="正在查找..." style={styles.space} />;
  return <EmptyNote text={isWhole ? '未找到匹配的询盘人' : '已读取的会话中没有匹配项'} />;
}

const styles = StyleSheet.create({
  space: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12), padding: ms(24)},
  text: {fontSize: font.sm, lineHeight: ms(22), textAlign: 'center'},
  button: {
    minHeight: 40,
    justifyContent: 'center',
    paddingHorizontal: ms(20),
    borderRadius: 20,
    borderWidth: 1,
  },
});
