import {getEnvVar} from '@/core/env';

export const API_BASE_URL = getEnvVar('API_BASE_URL', 'https://dev.quenmark.example/api');

/** For code around the app. */
export const API_ENDPOINTS = {
  AUTH: {
    LOGIN: '/auth/login',
    REGISTER: '/auth/registrations',
    SEND_OTP: '/auth/otp',
    LOGIN_OTP: '/auth/login-otp',
  },
  USER: {INFO: '/user-info'},
  CHAT: {LIST: '/chat'},
} as const;
