// Every browser that the app supports today can do everything that it needs.
const browserInfo = {
  isLegacy: false,
  isWindows7: false,
  isChrome: false,
  isOldChrome: false,
  supportsGradient: true,
  userAgent: '',
} as const;

export const detectBrowserInfo = () => browserInfo;
export const useBrowserCompatibility = () => browserInfo;
