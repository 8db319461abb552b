import {passToast} from '@/core/toast';
import {shareFile} from '@/device/media/files';

interface SavedFile {
  filename: string;
  mimeType?: string;
}

const FAILURES = {
  noCacheFolder: {text1: '保存失败', text2: '无法访问临时目录'},
  noShareSheet: {text1: '分享失败', text2: '设备不支持文件分享'},
  anyOther: {text1: '分享失败', text2: '无法分享文件，请稍后重试'},
};

/**
 * Hands a file to the share sheet, from which the user saves it. Tells the user of every failure itself.
 * True only when the sheet has taken the file, so that nobody reports a success that was none.
 */
export const saveFileCrossPlatform = ({base64, ...file}: SavedFile & {base64: string}): Promise<boolean> =>
  save(file, base64);

export const saveFileFromArrayBuffer = ({
  arrayBuffer,
  ...file
}: SavedFile & {arrayBuffer: ArrayBuffer | Uint8Array}): Promise<boolean> =>
  save(file, arrayBuffer instanceof Uint8Array ? arrayBuffer : new Uint8Array(arrayBuffer));

async function save({filename, mimeType}: SavedFile, content: Uint8Array | string): Promise<boolean> {
  console.log('mobile file save', filename, mimeType);
  try {
    const outcome = await shareFile({name: filename, mimeType, content, title: `分享 ${filename}`});
    if (outcome !== 'shared') {
      passToast({type: 'error', ...FAILURES[outcome]});
      return false;
    }
    console.log('文件已成功分享');
    return true;
  } catch (error) {
    console.error('移动端文件分享失败:', error);
    passToast({type: 'error', ...FAILURES.anyOther});
    return false;
  }
}
