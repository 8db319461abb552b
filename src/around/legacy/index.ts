/** The older accessors under one roof. New code imports from the files that define things. */
export {formatBytes, formatSpeed} from '@/core/formatBytes';
export {useDesktopUpdate} from '@/core/desktopUpdate/useDesktopUpdate';
export {setGlobalToastAdapter, useToast} from '@/core/toast';
export {detectBrowserInfo, useBrowserCompatibility} from './browserInfo';
export {useStorage} from './memoryStorage';
export {setGlobalNavigationRef, useNavigation} from './navigation';
export {
  createConditionalClassName,
  createConditionalStyles,
  LEGACY_COLORS,
  LEGACY_STYLES,
  mergeLegacyStyles,
} from './styles';
