import {getEnvVar} from '@/core/env';

export const isEmailEnabled = (): boolean => getEnvVar('EXPO_PUBLIC_EMAIL_ENABLED', 'false') === 'true';
