import {isInsideShell} from '@/device/desktopShell';
import {getSystemName, isNativeRuntime} from '@/device/system';

const PHONE_BROWSER = /android|webos|iphone|ipad|ipod|blackberry|iemobile|opera mini/i;

/** Settings of the phone's embedded view that keeps the seller's inbox page loaded. */
const APP_WEB_VIEW = {
  javaScriptEnabled: true,
  domStorageEnabled: true,
  sharedCookiesEnabled: true,
  thirdPartyCookiesEnabled: true,
  originWhitelist: ['*'],
  javaScriptCanOpenWindowsAutomatically: true,
  mediaPlaybackRequiresUserAction: false,
  allowsInlineMediaPlayback: true,
};

/** Settings of the desktop shell's element for the same page. The page reaches the host by messages only. */
const DESKTOP_WEB_VIEW = {
  // A lasting partition of its own: the page's cookies and storage survive restarts.
  partition: 'persist:onetalk-background',
  webpreferences: [
    'javascript=yes',
    'nodeIntegration=no',
    'nodeIntegrationInWorker=no',
    'contextIsolation=yes',
    'webSecurity=yes',
    'allowRunningInsecureContent=no',
    'experimentalFeatures=no',
    'webviewTag=no',
  ].join(','),
};

const WEB_VIEWS = {app: APP_WEB_VIEW, desktop: DESKTOP_WEB_VIEW};
type WebViewKind = keyof typeof WEB_VIEWS;

/** Whether the page runs inside the desktop shell. */
export const isDesktopShell = isInsideShell;

/** Which of the two layouts' hosts suits the device: a phone's browser counts as "app". */
export function detectPlatform(): WebViewKind {
  if (isDesktopShell()) return 'desktop';
  if (isNativeRuntime()) return 'app';
  return PHONE_BROWSER.test(globalThis.navigator?.userAgent ?? '') ? 'app' : 'desktop';
}

export const isIOS = (): boolean => getSystemName() === 'ios';
export const isAndroid = (): boolean => getSystemName() === 'android';
export const isMobile = (): boolean => isIOS() || isAndroid();
export const isNativeApp = isMobile;

/** True in browsers too: whatever is not a phone app. */
export const isDesktop = (): boolean => !isMobile();
export const isWebAndDesktop = isDesktop;

/** Where a picture goes that the user saves. */
export const pictureFolder = (): string => (isWebAndDesktop() ? '下载文件夹' : '相册');

/** In a browser, outside the desktop shell. */
export const isPureWeb = (): boolean => getSystemName() === 'web' && !isDesktopShell();
/** For code around the app. */
export const isPureDesktop = (): boolean => isDesktop() && isDesktopShell();

export function getWebViewConfig(kind: 'app'): typeof APP_WEB_VIEW;
export function getWebViewConfig(kind: 'desktop'): typeof DESKTOP_WEB_VIEW;
export function getWebViewConfig(kind: string): typeof APP_WEB_VIEW | typeof DESKTOP_WEB_VIEW | undefined;
export function getWebViewConfig(kind: string) {
  return Object.hasOwn(WEB_VIEWS, kind) ? WEB_VIEWS[kind as WebViewKind] : undefined;
}
