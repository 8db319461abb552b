/** The app's own controls and layers. */
export {GeneralInput} from './controls/GeneralInput';
export {GeneralMobileHeader} from './layout/GeneralMobileHeader';
export {GeneralModal} from './layers/GeneralModal';
export {GeneralPopover} from './layers/GeneralPopover';
export {GeneralPressable} from './GeneralPressable';
export {GeneralText} from './GeneralText';
export {GeneralHorizontalScrollView} from './layout/HorizontalScroller';
export {MobileWebView} from './layers/MobileWebView';
export {NextStepButton} from './controls/NextStepButton';
export {OtpInput} from './controls/OtpInput';
