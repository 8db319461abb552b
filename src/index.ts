/**
 * The whole app under one name space, for the root around the features. Loading it loads every store, so
 * features import each thing from the file that defines it.
 */
export * from './components';

// Where a family below has the same name, the one listed here is meant.
export {AuthProvider, useAuthActions, useAuthContext, useAuthStatus} from '@/core/session/AuthProvider';
export {ChatProvider, useChatContext} from '@/state/chat/ChatProvider';
export {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
export {isPureDesktop} from '@/core/platform';
export {Contact} from '@/ui/icons';
export {ColorThemeProvider, useThemeContext} from '@/ui/ColorThemeProvider';
export {useStorage} from '@/core/storage/hooks';
export {STORAGE_KEYS} from '@/core/storage/keys';

export * from '@/core/session/loadGuards';
export * from '@/core/session/useAuthStorage';
export * from '@/core/storage/AuthTokenStorage';
export * from '@/core/storage/StorageManager';
export * from '@/core/storage/crypto';
export * from '@/core/storage/errors';
export * from '@/core/storage/hooks';
export * from '@/core/storage/instances';
export * from '@/core/storage/items';
export * from '@/core/storage/keys';
export * from '@/core/storage/useStorageSync';
export * from '@/state/chat/chatCardSidebarCache';

export * from '@/core/request/apiCall';
export * from '@/core/request/deviceInfo';
export * from '@/core/request/objectStorage';
export * from '@/core/request/pushChannel';
export * from '@/core/request/session';
export * from '@/core/request/signInService';
export * from '@/api/auth';
export * from '@/api/credits';
export * from '@/api/documentation';
export * from '@/api/download';
export * from '@/api/email';
export * from '@/api/favorites';
export * from '@/api/files';
export * from '@/api/inquirers';
export * from '@/api/invitationCodes';
export * from '@/api/messages';
export * from '@/api/notifications';
export * from '@/api/operations';
export * from '@/api/organization';
export * from '@/api/prospects';
export * from '@/api/registrations';
export * from '@/api/sharing';
export * from '@/api/tradeFile';
export * from '@/api/userInfo';

export * from '@/core/classNames';
export * from '@/core/clipboard';
export * from '@/core/constants';
export * from '@/core/cookies';
export * from '@/core/env';
export * from '@/core/eventBus';
export * from '@/core/handOver';
export * from '@/core/images';
export * from '@/navigation/simpleNavigation';
export * from '@/core/text';
export * from '@/core/time';
export * from '@/core/toast';
export * from '@/core/legacy';

export * from '@/onetalk/eventHub';

export * from '@/navigation/mobileRoutes';
export * from '@/navigation/navigate';
export * from '@/web/router';
export * from '@/web/routes/pages';

export * from '@/ui/pictures/captureShareImage';
export * from '@/ui/designTokens';
export * from '@/ui/pictures/imagePicker';
export * from '@/ui/responsive';
export * from '@/ui/saveFileCrossPlatform';
export * from '@/ui/themed/ThemeControls';
export * from '@/ui/themed/ThemeManager';
export * from '@/ui/themed/ThemeProvider';
export * from '@/ui/themed/styles';
export * from '@/ui/themed/themes';
export * from '@/ui/tokens';

export {
  SafeAreaProvider,
  SafeAreaView,
  useSafeAreaFrame,
  useSafeAreaInsets,
} from 'react-native-safe-area-context';
