/** The app's own controls and layers. */
export {GeneralInput} from '@/ui/controls/GeneralInput';
export {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
export {GeneralModal} from '@/ui/layers/GeneralModal';
export {GeneralPopover} from '@/ui/layers/GeneralPopover';
export {GeneralPressable} from '@/ui/GeneralPressable';
export {GeneralText} from '@/ui/GeneralText';
export {GeneralHorizontalScrollView} from '@/ui/layout/HorizontalScroller';
export {MobileWebView} from '@/ui/layers/MobileWebView';
export {NextStepButton} from '@/ui/controls/NextStepButton';
export {OtpInput} from '@/ui/controls/OtpInput';
