import Toast, {type ToastShowParams} from 'react-native-toast-message';

export type ToastKind = 'success' | 'error' | 'warning' | 'info';

export interface ToastAdapter {
  show(text: string, kind: ToastKind, durationMs: number): void;
}

const DEFAULT_DURATION_MS = 3000;

let adapter: ToastAdapter | undefined;

/** Puts another presenter in the place of the app's toast host; without one the host serves again. */
export function setGlobalToastAdapter(next?: ToastAdapter | null): void {
  adapter = next ?? undefined;
}

let hosts = 0;
let early: ToastShowParams | undefined;

/** Tells that there is a place for toasts, until the result is called. The first one shows what came before it. */
export function openToastHost(): () => void {
  hosts += 1;
  if (early) Toast.show(early);
  early = undefined;
  return () => {
    hosts -= 1;
  };
}

/** Shows a short message. Also for code outside components. */
export function showToast(text: string, kind: ToastKind = 'info', durationMs = DEFAULT_DURATION_MS): void {
  if (adapter) {
    adapter.show(text, kind, durationMs);
    return;
  }
  const toast = {type: kind, text1: text, visibilityTime: durationMs};
  if (hosts === 0) early = toast;
  Toast.show(toast);
}

const showSuccess = (text: string) => showToast(text, 'success');
const showError = (text: string) => showToast(text, 'error');
const showWarning = (text: string) => showToast(text, 'warning');
const showInfo = (text: string) => showToast(text, 'info');

const toast = {
  showToast,
  showSuccess,
  showError,
  showWarning,
  showInfo,
  success: showSuccess,
  error: showError,
  warning: showWarning,
  info: showInfo,
} as const;

/** The toast functions; always the same ones, so effects may depend on them. */
export const useToast = () => toast;
