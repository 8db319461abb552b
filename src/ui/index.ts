/** The app's own controls and layers. */
export {GeneralInput} from '@/ui/GeneralInput';
export {GeneralMobileHeader} from '@/ui/GeneralMobileHeader';
export {GeneralModal} from '@/ui/GeneralModal';
export {GeneralPopover} from '@/ui/GeneralPopover';
export {GeneralPressable} from '@/ui/GeneralPressable';
export {GeneralText} from '@/ui/GeneralText';
export {GeneralHorizontalScrollView} from '@/ui/HorizontalScroller';
export {MobileWebView} from '@/ui/MobileWebView';
export {NextStepButton} from '@/ui/NextStepButton';
export {OtpInput} from '@/ui/OtpInput';
