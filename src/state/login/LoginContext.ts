import type {AuthData} from '@/core/session/types';
import type {MobileNavigation} from '@/navigation/navigate';
import type {LoginForm, LoginMethod} from './contact';
import type {UserType} from './userTypes';

type DesktopLoginStep = 'emailPhone' | 'otp';

/** What the user has entered, and the one error line that serves all sign-in screens. */
export interface FormMembers {
  /** What the card of a wide window shows. Entering a step empties its fields. */
  desktopLoginStep: DesktopLoginStep;
  setDesktopLoginStep(step: DesktopLoginStep): void;
  /** Narrow screens go from route to route, so this step is their only one. */
  mobileLoginStep: 'initial';
  setMobileLoginStep(step: 'initial'): void;
  loginMethod: LoginMethod;
  setLoginMethod(method: LoginMethod): void;
  countryCode: string;
  loginForm: LoginForm;
  setLoginForm(form: LoginForm): void;
  /** Takes what is typed, and the error line goes. */
  changeLoginForm(fields: Partial<LoginForm>): void;
  agreedToTerms: boolean;
  setAgreedToTerms(agreed: boolean): void;
  showError: boolean;
  setShowError(shown: boolean): void;
  errorMessage: string;
  setErrorMessage(text: string): void;
  showFailure(text: string): void;
  /** Counts the screens that were left. What one of them asked for must not show on another. */
  screensLeft: number;
  leaveScreen(): void;
  validateEmail(text: string): boolean;
  validatePhone(text: string): boolean;
}

/** One-time codes. */
export interface CodeMembers {
  /** Seconds until a new code may be requested. */
  otpCountdown: number;
  setOtpCountdown(seconds: number): void;
  /** Where the last code went and when, as long as it has not been used. */
  codeSent: {to: string; at: number} | undefined;
  isSendingOtp: boolean;
  setIsSendingOtp(isSending: boolean): void;
  /** Requests a sign-in code and opens the code screen; gives the error text when it stops before that. */
  handleMobileNextStep(navigation?: MobileNavigation): Promise<string | undefined>;
  /** The same for a code that binds. The name is spelled so everywhere. */
  hanldeMobileBindNextStep(navigation?: MobileNavigation): Promise<void>;
  /** Requests the code again, without opening a screen. */
  handleSendOtp(): Promise<void>;
}

/** What a code, a carrier's token or an invitation leads to. */
export interface SignInMembers {
  /** A code is being checked, or its session stored. */
  isSigningIn: boolean;
  /** Signs in. The code comes as an argument, because the form may be one drawing behind. */
  handleLogin(code?: string, navigation?: MobileNavigation): Promise<void>;
  /** True when the sign-in went through, or its screen was left before; nothing without a token. */
  handleLoginJVerify(token: string, navigation?: MobileNavigation): Promise<boolean | undefined>;
  /** Gives null when the backend refuses the binding. */
  handleMobileBindEmailOrPhone(
    navigation: MobileNavigation | undefined,
    otp: string,
  ): Promise<null | undefined>;
  /** An account that is not approved waits for an invitation code. The service is open, so every one is. */
  checkRegistrationApproved(): Promise<boolean>;
  handleActivateAccount(code?: string, navigation?: MobileNavigation): Promise<void>;
}

/** Signing in through WeChat, in the web and desktop builds. */
export interface OAuthMembers {
  /** The application for access is that of a user whom the provider has named. */
  oauthLogin: boolean;
  setOauthLogin(isOAuth: boolean): void;
  /** Takes the provider's tokens; `expiresAt` in seconds since the epoch. Failures go to the error line. */
  handleOAuthResult(
    accessToken: string,
    refreshToken: string,
    expiresAt?: string | number | null,
  ): Promise<void>;
}

/** A link has brought the session of another account than the present one. */
export interface AccountQuestion {
  present: string;
  linked: string;
  /** True changes to the linked account. */
  answer(isWanted: boolean): void;
}

export interface LinkedAccountMembers {
  accountQuestion: AccountQuestion | undefined;
  /**
   * Whether a session that came with a link may be taken. Anybody can send a link with a session of his own, and would
   * then find in his account whatever is entered there: so nobody leaves his account for it unasked. Where it may, the
   * result tells the user whose account that is, once he is in it.
   */
  admitLinkedAccount(session: AuthData, knownName?: string): Promise<(() => void) | undefined>;
}

/** The application for access of somebody without an invitation code. */
export interface ApplicationMembers {
  userType: UserType;
  setUserType(type: UserType): void;
  organizationName: string;
  setOrganizationName(name: string): void;
  jobTitle: string;
  setJobTitle(title: string): void;
  purpose: string;
  setPurpose(purpose: string): void;
  /** Where the applicant heard of the service. */
  sourceChannel: string;
  setSourceChannel(channel: string): void;
  /** Typed by somebody whom no sign-in has named: a phone number or an e-mail address. */
  applicantContact: string;
  setApplicantContact(text: string): void;
  submitting: boolean;
  setSubmitting(isSubmitting: boolean): void;
  submitSuccess: boolean;
  setSubmitSuccess(accepted: boolean): void;
  handleSubmitRegistration(): Promise<void>;
}

/** Everything that the sign-in screens show and do. */
export type LoginContext = FormMembers &
  CodeMembers &
  SignInMembers &
  OAuthMembers &
  LinkedAccountMembers &
  ApplicationMembers;
