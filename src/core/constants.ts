/** Web paths of the web and desktop builds. The phone moves by its own screen names. */
export const NAVIGATION_ROUTES = {
  LOGIN: '/login',
  LOGOUT: '/logout',
  REGISTER: '/register',
  LOGIN_FORM: '/login-form',
  INVITATION_CODE: '/invitation-code',
  OTP_CODE: '/otp-code',
  HOME: '/',
  CHAT: '/chat',
  CUSTOMER: '/customer',
  CUSTOMER_CHAT_CARD: '/customer/chat-card',
  CUSTOMER_TAG_MANAGE_MODAL: '/customer-tag-manage-modal',
  CUSTOMER_COMPANY_DETAIL: '/customer-company-detail',
  CUSTOMER_COMPANY_DETAIL_IN_CHAT: '/customer-company-detail-in-chat',
  CREDIT_DETAIL: '/credit-detail',
  EMAIL: '/email',
  REPORT: '/report',
  ALI_TM: '/ali-chat',
  PROFILE: '/profile',
  FILE: '/file',
  CREDIT_MODAL: '/credit-modal',
  SHARING: '/sharing',
  SHARING_FILE: '/sharing-file',
  MOBILE_USER_MENU: '/mobile-user-menu',
  MOBILE_PROFILE_FORM: '/mobile-profile-form',
  MOBILE_ACCOUNT_SECURITY: '/mobile-account-security',
  MOBILE_STORAGE: '/mobile-storage',
  MOBILE_ABOUT_OVRA: '/mobile-about-ovra',
  COMPLAINT_GUIDELINES: '/complaint-guidelines',
  PRIVACY: '/privacy',
  TERMS: '/terms',
  DOWNLOAD: '/download',
  NOT_FOUND: '/404',
  APPROVAL: '/approval',
  OPS: '/ops',
  ALGO: '/algo',
  PAID_AGGREMENT: '/paid-aggrement',
  TEAM: '/team',
  TEAM_POINTS: '/team/points',
} as const;

/** Route names of the web and desktop builds, under the keys of their paths. */
export const ROUTE_NAMES = {
  LOGIN: 'Login',
  LOGOUT: 'Logout',
  REGISTER: 'Register',
  LOGIN_FORM: 'LoginForm',
  INVITATION_CODE: 'InvitationCode',
  OTP_CODE: 'OtpCode',
  HOME: 'Home',
  CHAT: 'Chat',
  CUSTOMER: 'Customer',
  CUSTOMER_CHAT_CARD: 'CustomerChatCard',
  CUSTOMER_TAG_MANAGE_MODAL: 'CustomerTagManageModal',
  CUSTOMER_COMPANY_DETAIL: 'CustomerCompanyDetail',
  CUSTOMER_COMPANY_DETAIL_IN_CHAT: 'CustomerCompanyDetailInChat',
  CREDIT_DETAIL: 'CreditDetail',
  EMAIL: 'Email',
  REPORT: 'Report',
  ALI_TM: 'AliTm',
  PROFILE: 'Profile',
  FILE: 'File',
  CREDIT_MODAL: 'CreditModal',
  SHARING: 'Sharing',
  SHARING_FILE: 'SharingFile',
  MOBILE_USER_MENU: 'MobileUserMenu',
  MOBILE_PROFILE_FORM: 'MobileProfileForm',
  MOBILE_ACCOUNT_SECURITY: 'MobileAccountSecurity',
  MOBILE_STORAGE: 'MobileStorage',
  MOBILE_ABOUT_OVRA: 'MobileAboutOvra',
  COMPLAINT_GUIDELINES: 'ComplaintGuidelines',
  PRIVACY: 'Privacy',
  TERMS: 'Terms',
  DOWNLOAD: 'Download',
  NOT_FOUND: 'NotFound',
  APPROVAL: 'Approval',
  OPS: 'Ops',
  ALGO: 'Algo',
  PAID_AGGREMENT: 'PaidAggrement',
  TEAM: 'Team',
  TEAM_POINTS: 'TeamPoints',
} as const satisfies Record<keyof typeof NAVIGATION_ROUTES, string>;

/** The paths that features navigate to. */
export const ROUTES = {
  LOGIN: NAVIGATION_ROUTES.LOGIN,
  REGISTER: NAVIGATION_ROUTES.REGISTER,
  LOGIN_FORM: NAVIGATION_ROUTES.LOGIN_FORM,
  INVITATION_CODE: NAVIGATION_ROUTES.INVITATION_CODE,
  OTP_CODE: NAVIGATION_ROUTES.OTP_CODE,
  CHAT: NAVIGATION_ROUTES.CHAT,
  CUSTOMER: NAVIGATION_ROUTES.CUSTOMER,
  CUSTOMER_CHAT_CARD: NAVIGATION_ROUTES.CUSTOMER_CHAT_CARD,
  CUSTOMER_TAG_MANAGE_MODAL: NAVIGATION_ROUTES.CUSTOMER_TAG_MANAGE_MODAL,
  CUSTOMER_COMPANY_DETAIL: NAVIGATION_ROUTES.CUSTOMER_COMPANY_DETAIL,
  CUSTOMER_COMPANY_DETAIL_IN_CHAT: NAVIGATION_ROUTES.CUSTOMER_COMPANY_DETAIL_IN_CHAT,
  CREDIT_DETAIL: NAVIGATION_ROUTES.CREDIT_DETAIL,
  EMAIL: NAVIGATION_ROUTES.EMAIL,
  ALI_TM: NAVIGATION_ROUTES.ALI_TM,
  PROFILE: NAVIGATION_ROUTES.PROFILE,
  FILE: NAVIGATION_ROUTES.FILE,
  CREDIT_MODAL: NAVIGATION_ROUTES.CREDIT_MODAL,
  MOBILE_USER_MENU: NAVIGATION_ROUTES.MOBILE_USER_MENU,
  MOBILE_PROFILE_FORM: NAVIGATION_ROUTES.MOBILE_PROFILE_FORM,
  MOBILE_ACCOUNT_SECURITY: NAVIGATION_ROUTES.MOBILE_ACCOUNT_SECURITY,
  MOBILE_STORAGE: NAVIGATION_ROUTES.MOBILE_STORAGE,
  ABOUT_OVRA: NAVIGATION_ROUTES.MOBILE_ABOUT_OVRA,
  COMPLAINT_GUIDELINES: NAVIGATION_ROUTES.COMPLAINT_GUIDELINES,
  PRIVACY: NAVIGATION_ROUTES.PRIVACY,
  TERMS: NAVIGATION_ROUTES.TERMS,
  DOWNLOAD: NAVIGATION_ROUTES.DOWNLOAD,
  APPROVAL: NAVIGATION_ROUTES.APPROVAL,
  OPS: NAVIGATION_ROUTES.OPS,
  ALGO: NAVIGATION_ROUTES.ALGO,
  PAID_AGGREMENT: NAVIGATION_ROUTES.PAID_AGGREMENT,
  TEAM: NAVIGATION_ROUTES.TEAM,
  TEAM_POINTS: NAVIGATION_ROUTES.TEAM_POINTS,
} as const;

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
