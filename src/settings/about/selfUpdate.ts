import {createStore} from 'zustand/vanilla';
import {getEnvVar} from '@/core/env';
import {failureText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {downloadFile, type FileDownload} from '@/device/media/files';
import {CAN_INSTALL, openInstaller} from '@/device/installer';
import {jpushService} from '@/onetalk/jpushService';

const INSTALLER_NAME = 'Velmora-latest.apk';
const REPORT_EVERY_MS = 500;
const DONE_NOTICE_MS = 2000;
const FAILURE_NOTICE_MS = 3000;

/** Over plain HTTP anybody on the way could hand in another program; only the device itself may serve it so. */
const TRUSTED_ADDRESS = /^(https:\/\/|http:\/\/(localhost|127\.0\.0\.1)(:\d+)?\/)/i;

/** The whole percent of the download that runs, if one does. There is one for the whole app, as there is one file. */
export const updateProgress = createStore<{percent: number | undefined}>(() => ({percent: undefined}));

/** Answers a press on "版本更新". Any other version than the installed one counts as the one to have. */
export function offerUpdate(newestVersion: string | undefined): void {
  const address = getEnvVar('ANDROID_APP_DOWNLOAD_URL');
  if (!newestVersion) showToast('暂无版本信息', 'info');
  else if (newestVersion === getEnvVar('MOBILE_APP_VERSION')) showToast('当前已是最新版本', 'info');
  else if (!address) showToast('未配置安卓下载地址', 'error');
  else {
    showToast('已开始下载', 'info');
    void downLoadAndroid(address);
  }
}

/** Fetches the installer and hands it to the system. It goes on when the page that began it is left. */
async function downLoadAndroid(address: string): Promise<void> {
  const running = updateProgress.getState().percent;
  if (running !== undefined) return showToast(`正在下载中 ${running}%`, 'info');

  const messageID = jpushService.generateMessageID();
  const notify: Notify = (title, content, extras) =>
    jpushService.addLocalNotification({messageID, title, content, extras});
  const endAfter = (noticeMs: number) => {
    updateProgress.setState({percent: undefined});
    setTimeout(() => jpushService.removeLocalNotification(messageID), noticeMs);
  };

  updateProgress.setState({percent: 0});
  try {
    if (!CAN_INSTALL) throw new Error();
    if (!TRUSTED_ADDRESS.test(address)) throw new Error('下载地址不安全');
    notify('正在下载更新', '准备下载中...');
    const file = await downloadFile({address, name: INSTALLER_NAME, onProgress: reportProgress(notify)});
    notify('下载完成', '正在准备安装...');
    await openInstaller(file, INSTALLER_NAME);
    endAfter(DONE_NOTICE_MS);
  } catch (failure) {
    console.error('❌ Download failed:', failure);
    const reason = failureText(failure, '未知错误');
    showToast(`下载失败: ${reason}`, 'error');
    notify('下载失败', reason);
    endAfter(FAILURE_NOTICE_MS);
  }
}

type Notify = (title: string, content: string, extras?: Record<string, unknown>) => void;

const megabytes = (bytes: number) => `${(bytes / 1024 / 1024).toFixed(2)}MB`;

function reportProgress(notify: Notify): FileDownload['onProgress'] {
  let reportedAt = Date.now();
  return ({receivedBytes, totalBytes}) => {
    // The phone's reports may still arrive after the end.
    const hasEnded = updateProgress.getState().percent === undefined;
    if (hasEnded || Date.now() - reportedAt < REPORT_EVERY_MS) return;
    reportedAt = Date.now();
    if (totalBytes <= 0) return notify('正在下载更新', `下载进度: ${megabytes(receivedBytes)}`);
    const percent = Math.min(100, Math.floor((receivedBytes / totalBytes) * 100));
    updateProgress.setState({percent});
    const sizes = `${megabytes(receivedBytes)}/${megabytes(totalBytes)}`;
    notify('正在下载更新', `下载进度: ${percent}% (${sizes})`, {progress: percent});
  };
}
