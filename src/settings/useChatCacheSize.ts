import {useEffect, useState} from 'react';
import {showToast} from '@/core/toast';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useSteps} from './steps';

/** What the chats' caches take, in memory and on the device together, and their clearing. */
export function useChatCacheSize() {
  const getCacheStats = useChatContext(chat => chat.getCacheStats);
  const clearAllCache = useChatContext(chat => chat.clearAllCache);
  /** Nothing until the first count has ended. */
  const [bytes, setBytes] = useState<number>();
  const {isBusy: isClearing, take} = useSteps();

  useEffect(() => {
    // Many chats take a while to count: what a clearing has found meanwhile is newer.
    const showFirst = (count: number) => setBytes(held => held ?? count);
    getCacheStats().then(
      ({memoryBytes, storageBytes}) => showFirst(memoryBytes + storageBytes),
      failure => {
        console.error('Failed to load cache stats:', failure);
        showFirst(0);
      },
    );
  }, [getCacheStats]);

  async function run() {
    await clearAllCache();
    const {memoryBytes, storageBytes} = await getCacheStats();
    setBytes(memoryBytes + storageBytes);
    showToast('聊天缓存已清除', 'success');
  }

  const clear = () => take({run, mishap: ['Failed to clear chat cache:', '清除缓存失败']});
  return {bytes, isClearing, clear};
}
