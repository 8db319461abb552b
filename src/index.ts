/**
 * The whole app under one name space, for the root around the features. Loading it loads every store, so
 * features import each thing from the file that defines it.
 */
export * from './clients';
export * from './components';
export * from './storage';
export * from './utilities';

// Where a family has the same name, the one listed here is meant.
export {AuthProvider, useAuthActions, useAuthContext, useAuthStatus} from '@/core/session/AuthProvider';
export {ChatProvider, useChatContext} from '@/state/chat/ChatProvider';
export {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
export {isPureDesktop} from '@/core/platform';
export {Contact} from '@/ui/icons';
export {ColorThemeProvider, useThemeContext} from '@/ui/ColorThemeProvider';
export {useStorage} from '@/core/storage/hooks';
export {STORAGE_KEYS} from '@/core/storage/keys';

export * from '@/core/constants';
export * from '@/around/legacy';
export * from '@/around/legacy/apiConstants';
export * from '@/core/session/loadGuards';
export * from '@/onetalk/eventHub';

export * from '@/navigation/mobileRoutes';
export * from '@/navigation/navigate';
export * from '@/navigation/simpleNavigation';
export * from '@/around/router';
export * from '@/around/pages';

export * from '@/ui/designTokens';
export * from '@/ui/pictures/imagePicker';
export * from '@/ui/responsive';
export * from '@/around/themed/ThemeControls';
export * from '@/ui/themed/ThemeManager';
export * from '@/ui/themed/ThemeProvider';
export * from '@/ui/themed/styles';
export * from '@/ui/themed/themes';

export * from '@/around/codeLanguages';
export * from '@/around/createMarkdownStyle';
export {getTimeGroup} from '@/files/list/fileGroups';
export {buildInterruptStatusTag} from '@/messages/interruptTags';
export {getChatSessionSidebarBadgeCount} from '@/state/chat/actions/messageActions';

export {
  SafeAreaProvider,
  SafeAreaView,
  useSafeAreaFrame,
  useSafeAreaInsets,
} from 'react-native-safe-area-context';
