/** Names of the phone's screens, grouped by the tab that owns them. One name may stand in several stacks. */
export const MOBILE_ROUTES = {
  ALI: {
    LIST: 'AliTmList',
    DETAIL: 'AliTmDetail',
    MENU: 'AliTmMenu',
    CHAT_DETAIL: 'ChatDetail',
    SIDE_PANEL: 'AliTmSidePanel',
  },
  EMAIL: {
    LIST: 'EmailList',
    DETAIL: 'EmailDetail',
    MENU: 'EmailMenu',
    MANAGEMENT: 'EmailManagement',
  },
  CHAT: {
    LIST: 'ChatList',
    DETAIL: 'ChatDetail',
    MENU: 'ChatMenu',
    ALI_MENU: 'ChatAliMenu',
    // Spelled so everywhere, stored links included.
    CREDIT_DETAIL: 'CreditDetial',
  },
  FILE: {
    LIST: 'FileList',
    DETAIL: 'FileDetail',
  },
  CUSTOMER: {
    LIST: 'CustomerList',
    CHAT_CARD_LIST: 'CustomerChatCardList',
    TAG_MANAGE: 'CustomerTagManage',
    COMPANY_DETAIL: 'CustomerCompanyDetail',
    COMPANY_DETAIL_IN_CHAT: 'CustomerCompanyDetailInChat',
  },
  PROFILE: {
    LIST: 'ProfileMenu',
    USER: 'UserMenu',
    ACCOUNT_SECURITY: 'AccountSecurity',
    STORAGE: 'Storage',
    ABOUT: 'About',
    FEATURE_INTRO: 'FeatureIntro',
    TERMS: 'Terms',
    PRIVACY: 'Privacy',
    ALGO: 'Algo',
    COMPLAINT_GUIDELINE: 'ComplaintGuideline',
  },
  LOGIN: 'Login',
  LOGIN_FORM: 'LoginForm',
  OTP_CODE: 'OtpCode',
  INVITATION_CODE: 'InvitationCode',
  REGISTRATION: 'Registration',
} as const;

/** Names of the bottom tabs. */
export const MOBILE_NAVIGATOR = {
  ALI: 'AliTmTab',
  CHAT: 'ChatTab',
  FILE: 'FileTab',
  CUSTOMER: 'CustomerTab',
  PROFILE: 'ProfileTab',
} as const;

type Leaves<T> = T extends string ? T : {[K in keyof T]: Leaves<T[K]>}[keyof T];

export type MobileRouteName = Leaves<typeof MOBILE_ROUTES>;
/** Screens of the phone's frame, which belong to no feature. */
export type RootRouteName = 'Splash' | 'ChatEntry' | 'MainTabs' | 'NotFound';
export type MobileTabName = (typeof MOBILE_NAVIGATOR)[keyof typeof MOBILE_NAVIGATOR] | 'EmailTab';

const inTab = (tab: MobileTabName, routes: Record<string, string>) =>
  Object.values(routes).map(name => [name, tab] as const);

/** Where a screen opens when neither the asking stack nor the root has one of that name. A tab not yet visited is found in no other way. */
export const HOME_TABS: ReadonlyMap<string, MobileTabName> = new Map([
  ...inTab(MOBILE_NAVIGATOR.CUSTOMER, MOBILE_ROUTES.CUSTOMER),
  ...inTab(MOBILE_NAVIGATOR.FILE, MOBILE_ROUTES.FILE),
  ...inTab(MOBILE_NAVIGATOR.PROFILE, MOBILE_ROUTES.PROFILE),
]);
