/** Web paths of the web and desktop builds that features navigate to. The phone moves by its own screen names. */
export const ROUTES = {
  LOGIN: '/login',
  REGISTER: '/register',
  LOGIN_FORM: '/login-form',
  INVITATION_CODE: '/invitation-code',
  OTP_CODE: '/otp-code',
  CHAT: '/chat',
  CUSTOMER: '/customer',
  CUSTOMER_CHAT_CARD: '/customer/chat-card',
  CUSTOMER_TAG_MANAGE_MODAL: '/customer-tag-manage-modal',
  CUSTOMER_COMPANY_DETAIL: '/customer-company-detail',
  CUSTOMER_COMPANY_DETAIL_IN_CHAT: '/customer-company-detail-in-chat',
  CREDIT_DETAIL: '/credit-detail',
  EMAIL: '/email',
  ALI_TM: '/ali-chat',
  PROFILE: '/profile',
  FILE: '/file',
  CREDIT_MODAL: '/credit-modal',
  MOBILE_USER_MENU: '/mobile-user-menu',
  MOBILE_PROFILE_FORM: '/mobile-profile-form',
  MOBILE_ACCOUNT_SECURITY: '/mobile-account-security',
  MOBILE_STORAGE: '/mobile-storage',
  ABOUT_OVRA: '/mobile-about-ovra',
  COMPLAINT_GUIDELINES: '/complaint-guidelines',
  PRIVACY: '/privacy',
  TERMS: '/terms',
  DOWNLOAD: '/download',
  APPROVAL: '/approval',
  OPS: '/ops',
  ALGO: '/algo',
  PAID_AGGREMENT: '/paid-aggrement',
  TEAM: '/team',
  TEAM_POINTS: '/team/points',
} as const;

const {ABOUT_OVRA, ...opened} = ROUTES;

/** All paths of these builds. */
export const NAVIGATION_ROUTES = {
  ...opened,
  MOBILE_ABOUT_OVRA: ABOUT_OVRA,
  LOGOUT: '/logout',
  HOME: '/',
  REPORT: '/report',
  SHARING: '/sharing',
  SHARING_FILE: '/sharing-file',
  NOT_FOUND: '/404',
} as const;

const nameOf = (key: string) =>
  key.toLowerCase().replace(/(?:^|_)(.)/g, (_start, letter: string) => letter.toUpperCase());

/** Route names of the web and desktop builds, each like its path's key: "LoginForm". */
export const ROUTE_NAMES = Object.fromEntries(
  Object.keys(NAVIGATION_ROUTES).map(key => [key, nameOf(key)]),
) as Record<keyof typeof NAVIGATION_ROUTES, string>;

/** Login rules of the web and desktop builds. */
export const AUTH_CONFIG = {
  loginRoute: '/login',
  publicRoutes: [
    '/login',
    '/privacy',
    '/terms',
    '/download',
    '/404',
    '/algo',
    '/register',
    '/login-form',
    '/invitation-code',
    '/otp-code',
    '/sharing',
    '/sharing-file',
  ],
  redirectAfterLogin: '/chat',
} as const;

export const DEFAULT_CONFIG = {initialRoute: '/login', fallbackRoute: '/404'} as const;

/** Keys of interface flags, kept through the storage hooks. */
export const STORAGE_KEYS = {
  MEMBERSHIP_PROMO_BUBBLE_HIDE_FOREVER: 'membershipPromoBubbleHideForever',
  /** For code around the app. The web's sidebar keeps its own choice, see `usePanelFlag`. */
  SIDEBAR_VISIBLE: 'sidebarVisible',
} as const;

export const CUSTOMER_REFRESH_COMPANIES_EVENT = 'customer:refreshCompanies';
export const CUSTOMER_REFRESH_COMPANY_BASIC_EVENT = 'customer:refreshCompanyBasic';
export const CUSTOMER_ADMIN_FILTERS_CHANGED = 'customer:adminFiltersChanged';

/** For code around the app. */
export const APP_NAME = 'Quenmark';
/** For code around the app. */
export const APP_VERSION = '1.0.0';

/** For code around the app. */
export const MEMBERSHIP_PROMO_END_MS = Date.parse('2026-06-22T04:00:00.000Z');

/** Error code of the backend for an account that does not exist. */
export const USER_NOT_FOUND = 'USER_NOT_FOUND';
