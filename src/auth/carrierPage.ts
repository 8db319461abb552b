import type {CarrierLoginParameters, CarrierPageLook} from '@/device/vendor/carrierLogin.types';
import {getEnvVar} from '@/core/env';
import {normalizeWebDomain} from '@/core/webSite';
import {ms} from '@/ui/tokens';

export const OTHER_PHONE_BUTTON = 'other_phone_btn';

/** The service wants signed 32-bit ARGB numbers. */
const opaque = (rgb: number) => 0xff000000 | rgb | 0;

const TEXT = opaque(0x2d3644);
const GREY = opaque(0xbcbfc4);
const BRAND = opaque(0x40d2bf);
const WHITE = opaque(0xffffff);

export const getCarrierParameters = (): CarrierLoginParameters => ({
  time: 2000,
  appKey: getEnvVar('JPUSH_APP_KEY', ''),
  channel: 'default',
  advertisingId: '',
  isProduction: getEnvVar('APP_ENV') === 'prod',
});

/** The service's page in the app's own dress, for this window. */
export function getCarrierPageLook(windowWidth: number, topInset: number): CarrierPageLook {
  const centred = (width: number) => windowWidth / 2 - ms(width) / 2;
  const site = normalizeWebDomain(getEnvVar('DOMAIN'));
  return {
    backgroundImage: 'login_bg',
    statusBarTransparent: true,
    statusBarHidden: false,
    statusBarMode: 'dark',
    navTransparent: true,
    navTitle: '',
    navReturnHidden: false,
    navReturnImage: 'back',
    navReturnX: ms(20),
    navReturnY: topInset + ms(18),
    navReturnW: ms(25),
    navReturnH: ms(25),
    logoHidden: true,

    numberSize: ms(30),
    numberColor: TEXT,
    numberX: centred(300),
    numberY: ms(126),
    numberW: ms(300),
    numberH: ms(36),

    sloganTextSize: ms(12),
    sloganTextColor: GREY,
    sloganW: ms(120),
    sloganH: ms(12),
    sloganX: centred(120),
    sloganY: ms(198),

    loginBtnText: '一键登录',
    loginBtnTextSize: ms(16),
    loginBtnTextColor: WHITE,
    loginBtnOffsetX: centred(311),
    loginBtnOffsetY: ms(246),
    loginBtnWidth: ms(311),
    loginBtnHeight: ms(52),
    loginBtnImageSelector: 'login_btn',

    privacyText: ['登录视为阅读并同意 ', '', '', ''],
    privacyNameAndUrlBeanList: [
      {name: '用户协议', url: `${site}/terms`, beforeName: ' \n和Tessaly的 '},
      {name: '隐私政策', url: `${site}/privacy`, beforeName: ' 以及 '},
    ],
    privacyColor: [TEXT, BRAND],
    privacyTextSize: ms(12),
    privacyTextGravityMode: 'center',
    privacyW: ms(311),
    privacyH: 60,
    privacyX: 0,
    privacyY: ms(40),
    privacyCheckboxHidden: true,
    privacyCheckEnable: true,
    privacyCheckboxSize: 30,
    privacyCheckedImage: 'checkbox_checked',
    privacyUncheckedImage: 'checkbox_uncheck',
    isAlertPrivacyVC: false,
    enablePrivacyCheckDialog: false,
    openPrivacyInBrowser: true,

    customWidgetList: [
      {
        widgetId: 'phone_login_title',
        type: 'textView',
        left: centred(300),
        top: 64,
        width: ms(300),
        height: ms(22),
        title: '本机号码登录',
        titleFont: ms(18),
        titleColor: TEXT,
        textAlignment: 'center',
        isClickEnable: false,
      },
      {
        widgetId: OTHER_PHONE_BUTTON,
        type: 'button',
        left: centred(311),
        top: ms(310),
        width: ms(311),
        height: ms(52),
        title: '其他手机号登录',
        titleFont: ms(16),
        titleColor: TEXT,
        btnNormalImageName: 'other_number_btn',
        btnPressedImageName: 'other_number_btn',
        isClickEnable: true,
      },
    ],
  };
}
