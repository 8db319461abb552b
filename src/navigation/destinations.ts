import {ROUTES} from '@/core/constants';
import {MOBILE_NAVIGATOR, MOBILE_ROUTES, type MobileRouteName, type MobileTabName} from './mobileRoutes';

/** One place of the app, as the phone's navigators and the path router each know it. */
export interface Destination {
  screen: MobileRouteName;
  /** Brings this tab to the front, also when the caller's own stack has such a screen. */
  tab?: MobileTabName;
  path: string;
}

const {ALI, CHAT, CUSTOMER, FILE, PROFILE} = MOBILE_ROUTES;

export const DESTINATIONS = {
  // By the tab's name: another tab may have a chat screen of its own.
  chat: {screen: CHAT.DETAIL, tab: MOBILE_NAVIGATOR.CHAT, path: ROUTES.CHAT},
  chatList: {screen: CHAT.LIST, path: ROUTES.CHAT},
  inquiry: {screen: ALI.DETAIL, path: ROUTES.ALI_TM},
  prospectList: {screen: CUSTOMER.CHAT_CARD_LIST, path: ROUTES.CUSTOMER_CHAT_CARD},
  company: {screen: CUSTOMER.COMPANY_DETAIL, path: ROUTES.CUSTOMER_COMPANY_DETAIL},
  companyInChat: {screen: CUSTOMER.COMPANY_DETAIL_IN_CHAT, path: ROUTES.CUSTOMER_COMPANY_DETAIL_IN_CHAT},
  tagManagement: {screen: CUSTOMER.TAG_MANAGE, path: ROUTES.CUSTOMER_TAG_MANAGE_MODAL},
  file: {screen: FILE.DETAIL, path: ROUTES.FILE},
  profileForm: {screen: PROFILE.USER, path: ROUTES.MOBILE_PROFILE_FORM},
  accountSecurity: {screen: PROFILE.ACCOUNT_SECURITY, path: ROUTES.MOBILE_ACCOUNT_SECURITY},
  about: {screen: PROFILE.ABOUT, path: ROUTES.ABOUT_OVRA},
  signIn: {screen: MOBILE_ROUTES.LOGIN, path: ROUTES.LOGIN},
  loginForm: {screen: MOBILE_ROUTES.LOGIN_FORM, path: ROUTES.LOGIN_FORM},
  otpCode: {screen: MOBILE_ROUTES.OTP_CODE, path: ROUTES.OTP_CODE},
  invitationCode: {screen: MOBILE_ROUTES.INVITATION_CODE, path: ROUTES.INVITATION_CODE},
  registration: {screen: MOBILE_ROUTES.REGISTRATION, path: ROUTES.REGISTER},
  terms: {screen: PROFILE.TERMS, path: ROUTES.TERMS},
  privacy: {screen: PROFILE.PRIVACY, path: ROUTES.PRIVACY},
  algo: {screen: PROFILE.ALGO, path: ROUTES.ALGO},
} as const satisfies Record<string, Destination>;
