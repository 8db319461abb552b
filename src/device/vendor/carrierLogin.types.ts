/** Tells the service who is asking. */
export interface CarrierLoginParameters {
  time: number;
  appKey: string;
  channel: string;
  advertisingId: string;
  isProduction: boolean;
}

interface PrivacyDocument {
  name: string;
  url: string;
  beforeName: string;
}

/** A text or button of the app's own on the service's page. */
interface CarrierPageWidget {
  widgetId: string;
  type: 'textView' | 'button';
  left: number;
  top: number;
  width: number;
  height: number;
  title: string;
  titleFont: number;
  titleColor: number;
  textAlignment?: 'center';
  btnNormalImageName?: string;
  btnPressedImageName?: string;
  isClickEnable: boolean;
}

/** The service's own page. Places and sizes in layout units, colours as signed 32-bit ARGB. */
export interface CarrierPageLook {
  backgroundImage: string;
  statusBarTransparent: boolean;
  statusBarHidden: boolean;
  statusBarMode: 'dark' | 'light';
  navTransparent: boolean;
  navTitle: string;
  navReturnHidden: boolean;
  navReturnImage: string;
  navReturnX: number;
  navReturnY: number;
  navReturnW: number;
  navReturnH: number;
  logoHidden: boolean;
  numberSize: number;
  numberColor: number;
  numberX: number;
  numberY: number;
  numberW: number;
  numberH: number;
  sloganTextSize: number;
  sloganTextColor: number;
  sloganW: number;
  sloganH: number;
  sloganX: number;
  sloganY: number;
  loginBtnText: string;
  loginBtnTextSize: number;
  loginBtnTextColor: number;
  loginBtnOffsetX: number;
  loginBtnOffsetY: number;
  loginBtnWidth: number;
  loginBtnHeight: number;
  loginBtnImageSelector: string;
  privacyText: string[];
  privacyNameAndUrlBeanList: PrivacyDocument[];
  /** The colour of the text, then that of the documents' names. */
  privacyColor: [number, number];
  privacyTextSize: number;
  privacyTextGravityMode: 'center' | 'left';
  privacyW: number;
  privacyH: number;
  privacyX: number;
  privacyY: number;
  privacyCheckboxHidden: boolean;
  privacyCheckEnable: boolean;
  privacyCheckboxSize: number;
  privacyCheckedImage: string;
  privacyUncheckedImage: string;
  isAlertPrivacyVC: boolean;
  enablePrivacyCheckDialog: boolean;
  openPrivacyInBrowser: boolean;
  customWidgetList: CarrierPageWidget[];
}

export interface CarrierLoginEvents {
  /** The outcome of a login; `content` is the login token when `code` is 6000. */
  LoginEvent: {code: number; content?: string; message?: string};
  /** The box beside the privacy line is not ticked. */
  UncheckBoxCallBack: unknown;
  /** A press on one of the app's own widgets. */
  ClickWidgetEvent: {eventId: string};
}

export interface CarrierLogin {
  setDebugMode(isOn: boolean): void;
  init(parameters: CarrierLoginParameters, done: (result?: unknown) => void): void;
  isInitSuccess(answer: (result: {enable: boolean}) => void): void;
  /** Whether one tap will do on this phone and network. */
  checkVerifyEnable(flag: boolean, answer: (result: {enable: boolean}) => void): void;
  /** No views of our own: to draw them the wrapper asks for a host that React Native no longer has, and throws. */
  setCustomUIWithConfig(look: CarrierPageLook, views: []): void;
  /** Opens the service's page; the outcome comes as a "LoginEvent". */
  loginAuth(flag: boolean, timeoutMs: number, done: (result?: unknown) => void): void;
  dismissLoginAuthActivity(): void;
  /** Gives back the function that ends the listening. */
  listen<Name extends keyof CarrierLoginEvents>(
    name: Name,
    listener: (event: CarrierLoginEvents[Name]) => void,
  ): () => void;
}
