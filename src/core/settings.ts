import {version} from '../../package.json';

export type EnvironmentName = 'prod' | 'dev' | 'local';

type Settings = Readonly<Record<string, string>>;

/** Values that a deployment supplies when it builds the app. An empty or missing one leaves the table's own. */
// Each name is written out: the bundler puts in the value only where it reads the whole expression.
const BUILD_VALUES: Readonly<Record<string, string | undefined>> = {
  EXPO_PUBLIC_SSE_BASE_URL: process.env.EXPO_PUBLIC_SSE_BASE_URL,
  EXPO_PUBLIC_SUPABASE_URL: process.env.EXPO_PUBLIC_SUPABASE_URL,
  EXPO_PUBLIC_SUPABASE_ANON_KEY: process.env.EXPO_PUBLIC_SUPABASE_ANON_KEY,
  EXPO_PUBLIC_ANDROID_APP_QA_CODE_PATH: process.env.EXPO_PUBLIC_ANDROID_APP_QA_CODE_PATH,
  EXPO_PUBLIC_ANDROID_APP_DOWNLOAD_URL: process.env.EXPO_PUBLIC_ANDROID_APP_DOWNLOAD_URL,
  EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL: process.env.EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL,
  EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL: process.env.EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL,
  EXPO_PUBLIC_DESKTOP_MAC_INTEL_DOWNLOAD_URL: process.env.EXPO_PUBLIC_DESKTOP_MAC_INTEL_DOWNLOAD_URL,
  EXPO_PUBLIC_ADMIN_EMAILS: process.env.EXPO_PUBLIC_ADMIN_EMAILS,
  EXPO_PUBLIC_DOMAIN: process.env.EXPO_PUBLIC_DOMAIN,
  EXPO_PUBLIC_EMAIL_ENABLED: process.env.EXPO_PUBLIC_EMAIL_ENABLED,
  EXPO_PUBLIC_ENABLE_WECHAT_LOGIN: process.env.EXPO_PUBLIC_ENABLE_WECHAT_LOGIN,
  EXPO_PUBLIC_JPUSH_APP_KEY: process.env.EXPO_PUBLIC_JPUSH_APP_KEY,
  EXPO_PUBLIC_FEEDBACK_FORM_URL: process.env.EXPO_PUBLIC_FEEDBACK_FORM_URL,
  EXPO_PUBLIC_PRICING_URL: process.env.EXPO_PUBLIC_PRICING_URL,
  EXPO_PUBLIC_INVITATION_WIKI_URL: process.env.EXPO_PUBLIC_INVITATION_WIKI_URL,
  EXPO_PUBLIC_OLD_USER_QUESTIONNAIRE_URL: process.env.EXPO_PUBLIC_OLD_USER_QUESTIONNAIRE_URL,
  EXPO_PUBLIC_NEW_USER_QUESTIONNAIRE_URL: process.env.EXPO_PUBLIC_NEW_USER_QUESTIONNAIRE_URL,
  EXPO_PUBLIC_ADMIN_USER_ID: process.env.EXPO_PUBLIC_ADMIN_USER_ID,
  EXPO_PUBLIC_REVIEW_ACCOUNT_EMAILS: process.env.EXPO_PUBLIC_REVIEW_ACCOUNT_EMAILS,
  EXPO_PUBLIC_COMMUNITY_QR_CODE_URL: process.env.EXPO_PUBLIC_COMMUNITY_QR_CODE_URL,
  EXPO_PUBLIC_SERVICE_QR_CODE_URL: process.env.EXPO_PUBLIC_SERVICE_QR_CODE_URL,
  EXPO_PUBLIC_PHONE_BINDING_EXEMPT_EMAILS: process.env.EXPO_PUBLIC_PHONE_BINDING_EXEMPT_EMAILS,
  EXPO_PUBLIC_SITE_FILING_TEXT: process.env.EXPO_PUBLIC_SITE_FILING_TEXT,
  EXPO_PUBLIC_SITE_FILING_URL: process.env.EXPO_PUBLIC_SITE_FILING_URL,
  EXPO_PUBLIC_SECURITY_FILING_TEXT: process.env.EXPO_PUBLIC_SECURITY_FILING_TEXT,
  EXPO_PUBLIC_SECURITY_FILING_URL: process.env.EXPO_PUBLIC_SECURITY_FILING_URL,
  EXPO_PUBLIC_OPERATOR_NAMES: process.env.EXPO_PUBLIC_OPERATOR_NAMES,
  EXPO_PUBLIC_STORAGE_CIPHER_KEY: process.env.EXPO_PUBLIC_STORAGE_CIPHER_KEY,
  EXPO_PUBLIC_DESKTOP_STORE_KEY: process.env.EXPO_PUBLIC_DESKTOP_STORE_KEY,
  EXPO_PUBLIC_CRASH_REPORT_URL: process.env.EXPO_PUBLIC_CRASH_REPORT_URL,
  EXPO_PUBLIC_DIAGRAM_LIBRARY_URL: process.env.EXPO_PUBLIC_DIAGRAM_LIBRARY_URL,
  EXPO_PUBLIC_FLAG_IMAGE_URL: process.env.EXPO_PUBLIC_FLAG_IMAGE_URL,
  EXPO_PUBLIC_ONETALK_ORIGIN: process.env.EXPO_PUBLIC_ONETALK_ORIGIN,
  EXPO_PUBLIC_ONETALK_LOGIN_ORIGIN: process.env.EXPO_PUBLIC_ONETALK_LOGIN_ORIGIN,
};

const EVERYWHERE: Settings = {
  // The version that is being built: a fixed text would offer each update for ever.
  EXPO_PUBLIC_MOBILE_APP_VERSION: version,
  EXPO_PUBLIC_DESKTOP_APP_VERSION: version,
  // Pages check the file against the hash of this very version, and refuse any other.
  EXPO_PUBLIC_DIAGRAM_LIBRARY_URL: 'https://cdn.jsdelivr.net/npm/mermaid@11.12.3/dist/mermaid.min.js',
  EXPO_PUBLIC_FLAG_IMAGE_URL: 'https://flagcdn.com',
  // Scheme, host and port, without a path.
  EXPO_PUBLIC_ONETALK_ORIGIN: 'https://onetalk.marketplace.example',
  EXPO_PUBLIC_ONETALK_LOGIN_ORIGIN: 'https://login.marketplace.example',
  EXPO_PUBLIC_EMAIL_ENABLED: 'false',
  EXPO_PUBLIC_ENABLE_MONTHLY_PRICE: 'true',
  EXPO_PUBLIC_JPUSH_APP_KEY: '',
  EXPO_PUBLIC_JPUSH_CHANNEL: 'default',
  EXPO_PUBLIC_FEEDBACK_FORM_URL: 'https://forms.quenmark.example/feedback',
  EXPO_PUBLIC_PRICING_URL: 'https://www.quenmark.example/pricing',
  EXPO_PUBLIC_INVITATION_WIKI_URL: 'https://docs.quenmark.example/invitation-rules',
  EXPO_PUBLIC_OLD_USER_QUESTIONNAIRE_URL: 'https://forms.quenmark.example/existing-users',
  EXPO_PUBLIC_NEW_USER_QUESTIONNAIRE_URL: 'https://forms.quenmark.example/new-users',
  EXPO_PUBLIC_COMMUNITY_QR_CODE_URL: 'https://download.quenmark.example/install/image/community-qrcode.png',
  EXPO_PUBLIC_SERVICE_QR_CODE_URL: 'https://download.quenmark.example/install/image/ovra-qrcode.jpg',
  EXPO_PUBLIC_REVIEW_ACCOUNT_EMAILS: 'review-android@quenmark.example,review-ios@quenmark.example',
  // The foot of the web site's sign-in page.
  EXPO_PUBLIC_SITE_FILING_TEXT: '浙ICP备00000000号-1',
  EXPO_PUBLIC_SITE_FILING_URL: 'https://beian.miit.gov.cn/',
  EXPO_PUBLIC_SECURITY_FILING_TEXT: '浙公网安备00000000000000号',
  EXPO_PUBLIC_SECURITY_FILING_URL: 'https://beian.mps.gov.cn/#/query/webSearch?code=00000000000000',
  EXPO_PUBLIC_OPERATOR_NAMES: '© Quenmark 版权所有',
  // 27 printable ASCII characters each. What was written under one key is read under the same key only.
  EXPO_PUBLIC_STORAGE_CIPHER_KEY: 'quenmark-local-data-2024-v1',
  EXPO_PUBLIC_DESKTOP_STORE_KEY: 'quenmark-desktop-box-24-v01',
  // Crash reports are off without an address.
  EXPO_PUBLIC_CRASH_REPORT_URL: '',
};

const PROD: Settings = {
  ...EVERYWHERE,
  EXPO_PUBLIC_SSE_BASE_URL: 'https://www.quenmark.example/web',
  EXPO_PUBLIC_SUPABASE_URL: 'https://www.quenmark.example',
  EXPO_PUBLIC_SUPABASE_ANON_KEY: '',
  EXPO_PUBLIC_ANDROID_APP_QA_CODE_PATH: 'https://download.quenmark.example/android/qr-code.png',
  EXPO_PUBLIC_ANDROID_APP_DOWNLOAD_URL: 'https://download.quenmark.example/android/latest.apk',
  EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL: 'https://download.quenmark.example/desktop/setup.exe',
  EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL: 'https://download.quenmark.example/desktop/arm64.dmg',
  EXPO_PUBLIC_DESKTOP_MAC_INTEL_DOWNLOAD_URL: 'https://download.quenmark.example/desktop/x64.dmg',
  EXPO_PUBLIC_ADMIN_EMAILS:
    'admin@quenmark.example,approval@quenmark.example,operations@quenmark.example,support@quenmark.example',
  EXPO_PUBLIC_ENABLE_WECHAT_LOGIN: 'true',
  EXPO_PUBLIC_DOMAIN: 'www.quenmark.example',
  EXPO_PUBLIC_JPUSH_PRODUCTION: 'true',
  EXPO_PUBLIC_ADMIN_USER_ID: '7c1f0a52-3f0e-4a6b-9d41-5b8e2f6a9c01',
};

const DEV: Settings = {
  ...EVERYWHERE,
  EXPO_PUBLIC_SSE_BASE_URL: 'https://dev.quenmark.example/web',
  EXPO_PUBLIC_SUPABASE_URL: 'https://dev.quenmark.example',
  EXPO_PUBLIC_SUPABASE_ANON_KEY: '',
  EXPO_PUBLIC_ANDROID_APP_QA_CODE_PATH: 'https://download.dev.quenmark.example/android/qr-code.png',
  EXPO_PUBLIC_ANDROID_APP_DOWNLOAD_URL: 'https://download.dev.quenmark.example/android/latest.apk',
  EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL: 'https://download.dev.quenmark.example/desktop/setup.exe',
  EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL: 'https://download.dev.quenmark.example/desktop/arm64.dmg',
  EXPO_PUBLIC_DESKTOP_MAC_INTEL_DOWNLOAD_URL: 'https://download.dev.quenmark.example/desktop/x64.dmg',
  EXPO_PUBLIC_ADMIN_EMAILS: 'admin@quenmark.example,approval@quenmark.example,operations@quenmark.example',
  EXPO_PUBLIC_ENABLE_WECHAT_LOGIN: 'false',
  EXPO_PUBLIC_DOMAIN: 'dev.quenmark.example',
  EXPO_PUBLIC_JPUSH_PRODUCTION: 'false',
  EXPO_PUBLIC_ADMIN_USER_ID: '7c1f0a52-3f0e-4a6b-9d41-5b8e2f6a9c01',
};

function localSettings(): Settings {
  const backend = 'http://localhost:5002';
  // A browser lets the app into a frame of its own origin only.
  const inbox = globalThis.location?.origin || backend;
  return {
    ...DEV,
    EXPO_PUBLIC_ONETALK_ORIGIN: inbox,
    EXPO_PUBLIC_ONETALK_LOGIN_ORIGIN: inbox,
    EXPO_PUBLIC_SSE_BASE_URL: `${backend}/web`,
    EXPO_PUBLIC_SUPABASE_URL: backend,
    EXPO_PUBLIC_DIAGRAM_LIBRARY_URL: `${backend}/vendor/mermaid-11.12.3.min.js`,
    EXPO_PUBLIC_FLAG_IMAGE_URL: `${backend}/vendor/flags`,
    EXPO_PUBLIC_COMMUNITY_QR_CODE_URL: `${backend}/vendor/community-qrcode.svg`,
    EXPO_PUBLIC_SERVICE_QR_CODE_URL: `${backend}/vendor/community-qrcode.svg`,
    EXPO_PUBLIC_ANDROID_APP_QA_CODE_PATH: `${backend}/downloads/android/qr-code.svg`,
    EXPO_PUBLIC_ANDROID_APP_DOWNLOAD_URL: `${backend}/downloads/android/latest.apk`,
    EXPO_PUBLIC_DESKTOP_WINDOWS_DOWNLOAD_URL: `${backend}/downloads/desktop/setup.exe`,
    EXPO_PUBLIC_DESKTOP_MAC_APPLE_DOWNLOAD_URL: `${backend}/downloads/desktop/arm64.dmg`,
    EXPO_PUBLIC_DESKTOP_MAC_INTEL_DOWNLOAD_URL: `${backend}/downloads/desktop/x64.dmg`,
    // The local backend takes any key; the sign-in client asks only that there is one.
    EXPO_PUBLIC_SUPABASE_ANON_KEY: 'local',
    // Whoever serves a local build may add to its table: only the server knows the ports that it was given.
    ...(globalThis as {LOCAL_SETTINGS?: Settings}).LOCAL_SETTINGS,
  };
}

/** All settings of one environment. Read through `getEnvVar`. */
export function settingsOf(environment: EnvironmentName): ReadonlyMap<string, string> {
  const own = environment === 'local' ? localSettings() : environment === 'dev' ? DEV : PROD;
  const settings = new Map(Object.entries(own));
  for (const [name, value] of Object.entries(BUILD_VALUES)) {
    if (value) settings.set(name, value);
  }
  // One list under the two names by which the phone and the web screens know it. Without one of its own
  // it holds the review accounts, which have no phone to bind.
  const exempt =
    settings.get('EXPO_PUBLIC_PHONE_BINDING_EXEMPT_EMAILS') ??
    settings.get('EXPO_PUBLIC_REVIEW_ACCOUNT_EMAILS') ??
    '';
  settings.set('EXPO_PUBLIC_PHONE_BINDING_EXEMPT_EMAILS', exempt);
  settings.set('EXPO_PUBLIC_PHONE_BIND_EXEMPT_EMAILS', exempt);
  return settings;
}
