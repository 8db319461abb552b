import {copyTextCrossPlatform} from '@/core/clipboard';
import {showToast} from '@/core/toast';

/** Copies a text and tells the user how it went. True when the clipboard has it. */
export async function copyAndTell(
  text: string,
  failureLine: string,
  copiedText = '已复制到剪贴板',
): Promise<boolean> {
  try {
    const isCopied = await copyTextCrossPlatform(text);
    if (isCopied) showToast(copiedText, 'success');
    else showToast('当前环境不支持复制', 'warning');
    return isCopied;
  } catch (failure) {
    console.error(failureLine, failure);
    showToast('复制失败，请稍后重试', 'error');
    return false;
  }
}
