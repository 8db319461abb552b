import {getUserAgent, IS_BROWSER_PAGE} from '@/device/browsing/browserPage';

export interface PlatformContext {
  isWeb: boolean;
  /** Chooses the layout. By the device and not by the width: what matters is which client it can run. */
  isMobile: boolean;
  isWechatBrowser: boolean;
  isIos: boolean;
  isAndroid: boolean;
}

export function detectPlatformContext(): PlatformContext {
  const userAgent = getUserAgent();
  return {
    isWeb: IS_BROWSER_PAGE,
    isMobile: !IS_BROWSER_PAGE || /android|iphone|ipad|ipod|mobile/i.test(userAgent),
    isWechatBrowser: /MicroMessenger/i.test(userAgent),
    isIos: /iphone|ipad|ipod/i.test(userAgent),
    isAndroid: /android/i.test(userAgent),
  };
}
