import {aNumber, isRecord} from '@/core/readers';
import type {ShellEvents} from '@/device/desktopShell';

export type DesktopUpdateStatus = 'idle' | 'checking' | 'downloading' | 'error';
export type DesktopUpdateProgress = ShellEvents['app-update-progress'];

interface UpdateState {
  state: DesktopUpdateStatus;
  progress: DesktopUpdateProgress | null;
  error: string | null;
}

export const IDLE: UpdateState = {state: 'idle', progress: null, error: null};

/** Says in the user's words what two known failures of the updater mean. */
export function mapUpdateErrorMessage(text: string): string {
  if (text.includes('ERR_NETWORK_CHANGED')) {
    return '网络发生变化，自动更新被中断。请检查网络后再次点击“重试下载”，或前往官网下载安装包。';
  }
  if (/Cannot update while running on a read-only|read-only volume|Squirrel\.Mac/.test(text)) {
    return '当前应用正在从只读磁盘运行，无法自动更新。请先将应用拖动到“应用程序”文件夹中安装，再从“应用程序”中重新打开后进行更新，或前往官网下载安装包。';
  }
  return text;
}

export function withStatus(update: UpdateState, payload: unknown): UpdateState {
  if (!isRecord(payload)) return update;
  switch (payload.type) {
    case 'checking':
      return {...update, state: 'checking', error: null};
    case 'available':
      return {...update, error: null};
    case 'none':
      return IDLE;
    case 'error':
      return {...update, state: 'error', error: mapUpdateErrorMessage(String(payload.error ?? '更新失败'))};
    default:
      return update;
  }
}

export function withProgress(update: UpdateState, payload: unknown): UpdateState {
  if (!isRecord(payload)) return update;
  const told = (name: keyof DesktopUpdateProgress) => aNumber(payload[name]) ?? 0;
  const progress = {
    percent: told('percent'),
    transferred: told('transferred'),
    total: told('total'),
    bytesPerSecond: told('bytesPerSecond'),
  };
  return {state: 'downloading', progress, error: null};
}
