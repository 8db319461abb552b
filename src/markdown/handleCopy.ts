import {copyTextCrossPlatform} from '@/core/clipboard';
import {showToast} from '@/core/toast';
import {plainTextOf} from './plainText';
import {readFinishedMarkdown} from './readFinishedMarkdown';
import {richTextOf} from './richText';

/** Copies an answer as it reads, without its marks, and says how it went. */
export function copyMarkdown(markdown = ''): Promise<void> {
  const blocks = readFinishedMarkdown(markdown);
  return handleCopy(plainTextOf(blocks), richTextOf(blocks));
}

export async function handleCopy(text: string | undefined, html?: string): Promise<void> {
  if (!text) {
    showToast('无可复制内容', 'error');
    return;
  }
  let isCopied = false;
  try {
    isCopied = await copyTextCrossPlatform(text, {html});
  } catch (error) {
    console.error('Failed to copy text', error);
  }
  if (isCopied) showToast('已复制到剪贴板', 'success');
  else showToast('复制失败', 'error');
}
