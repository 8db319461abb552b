import type {ToastShowParams} from 'react-native-toast-message';

export type ToastKind = 'success' | 'error' | 'warning' | 'info';

interface ToastAdapter {
  show(text: string, kind: ToastKind, durationMs: number): void;
}

const DEFAULT_DURATION_MS = 3000;

let adapter: ToastAdapter | undefined;

/** Puts another presenter in the place of the app's toast host; without one the host serves again. */
export function setGlobalToastAdapter(next?: ToastAdapter | null): void {
  adapter = next ?? undefined;
}

type Show = (toast: ToastShowParams) => void;

/** One for each host that is open. */
const places: Show[] = [];
let early: ToastShowParams | undefined;

/** Tells that there is a place for toasts, until the result is called. The first one shows what came before it. */
export function openToastHost(show: Show): () => void {
  places.push(show);
  if (early) show(early);
  early = undefined;
  return () => void places.splice(places.indexOf(show), 1);
}

/** Shows a toast now, or as soon as there is a place for it. */
export function passToast(toast: ToastShowParams): void {
  const show = places.at(-1);
  if (show) show(toast);
  else early = toast;
}

/** Shows a short message. Also for code outside components. */
export function showToast(text: string, kind: ToastKind = 'info', durationMs = DEFAULT_DURATION_MS): void {
  if (adapter) adapter.show(text, kind, durationMs);
  else passToast({type: kind, text1: text, visibilityTime: durationMs});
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
