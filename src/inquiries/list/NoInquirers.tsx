import {StyleSheet} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {useOneTalkLoginState} from '@/onetalk/loginState';
import {useSearchNote} from '@/state/workspace/inquiries/useReadOn';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {StatusLine} from '@/ui/states/StatusLine';
import {ms} from '@/ui/tokens';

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
  const searchNote = useSearchNote();
  const {isSignedOut} = useOneTalkLoginState();
  if (isSignedOut) {
    const signIn = {text: '登录国际站', color: Colors.ALI_1, onPress: triggerOneTalkShowWebViewEvent};
    return <EmptyNote text="未登录国际站，登录后可查看询盘人" action={signIn} />;
  }
  if (isPureWeb()) return <EmptyNote text={READ_ELSEWHERE} />;
  if (!isSearch || phase !== 'read')
    return <EmptyState phase={phase} text="暂无询盘人数据" onRetry={refresh} />;
  if (isSearching) return <StatusLine isBusy isStacked text={searchNote} style={styles.space} />;
  return <EmptyNote text={isWhole ? '未找到匹配的询盘人' : '已读取的会话中没有匹配项'} />;
}

const styles = StyleSheet.create({
  space: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12), padding: ms(24)},
});
