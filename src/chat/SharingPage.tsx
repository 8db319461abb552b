import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {useAnswer} from '@/core/useAnswer';
import {readPageQuery} from '@/device/browsing/pageQuery';
import {BrandBar} from '@/sharing/BrandBar';
import {DeadLinkNotice} from '@/sharing/DeadLinkNotice';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {PageLoading} from '@/ui/states/PageLoading';
import {useIsLate} from '@/ui/states/useIsLate';
import {SharedChat} from './shared/SharedChat';

/**
 * The messages behind a share link, for whoever holds it. The sharer's chat is never selected: a signed-in
 * visitor would find himself in it, and have his questions refused.
 */
export function SharingPage() {
  const {Colors} = useThemeContext();
  const refreshByHash = useSharingContext(sharing => sharing.refreshByHash);
  const messages = useSharingContext(sharing => sharing.groupMessages);
  const isUnanswered = useSharingContext(sharing => sharing.isGroupUnanswered);
  const [key] = useState(() => readPageQuery('sharing_hash'));
  // The store may still hold the group of a former visit.
  const {phase, readAgain} = useAnswer(key, async () => {
    if (!key || !(await refreshByHash(key))) throw new Error('There is none');
  });
  const isLate = useIsLate();

  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
      {phase === 'unread' &&
        (isLate ? <LoadingComponent isModal={false} displayText="正在加载分享内容..." /> : <PageLoading />)}
      {phase === 'read' && messages.length > 0 && (
        <SharedChat messages={messages} readAgain={() => refreshByHash(key!)} />
      )}
      {phase === 'read' && messages.length === 0 && (
        <>
          <BrandBar />
          <DeadLinkNotice text="分享的消息已被删除" />
        </>
      )}
      {phase === 'failed' && (
        <>
          <BrandBar />
          {key && isUnanswered ? (
            <DeadLinkNotice text={NETWORK_ERROR_TEXT} onRetry={readAgain} />
          ) : (
            <DeadLinkNotice text="无效的分享链接" />
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
