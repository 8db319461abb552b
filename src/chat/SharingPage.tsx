import {useCallback, useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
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
  const [outcome, setOutcome] = useState<'loading' | 'found' | 'empty' | 'missing'>(
    key ? 'loading' : 'missing',
  );
  const isLate = useIsLate();

  const read = useCallback(
    () =>
      refreshByHash(key).then(chat =>
        setOutcome(!chat ? 'missing' : chat.messages.length > 0 ? 'found' : 'empty'),
      ),
    [key, refreshByHash],
  );
  useEffect(() => {
    if (key) void read();
  }, [key, read]);

  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
      {outcome === 'loading' &&
        (isLate ? <LoadingComponent isModal={false} displayText="正在加载分享内容..." /> : <PageLoading />)}
      {outcome === 'found' && <SharedChat messages={messages} />}
      {outcome === 'empty' && (
        <>
          <BrandBar />
          <DeadLinkNotice text="分享的消息已被删除" />
        </>
      )}
      {outcome === 'missing' && (
        <>
          <BrandBar />
          {key && isUnanswered ? (
            <DeadLinkNotice text={NETWORK_ERROR_TEXT} onRetry={read} />
          ) : (
            <DeadLinkNotice text="无效的分享链接" />
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
