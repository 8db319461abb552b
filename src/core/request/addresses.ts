import {getEnvVar} from '../env';
import type {ApiTarget} from './types';

// Serves only where a build's settings lack an address.
const DEVELOPMENT_ADDRESS = 'http://localhost:5002/web';

export const webBaseAddress = getEnvVar('EXPO_PUBLIC_SSE_BASE_URL', DEVELOPMENT_ADDRESS);
export const supabaseBaseAddress = getEnvVar('EXPO_PUBLIC_SUPABASE_URL', DEVELOPMENT_ADDRESS);
export const storageBaseAddress = supabaseBaseAddress.replace(/\/functions\/v1\/?$/, '');

const ADDRESSES: Record<ApiTarget, string> = {
  web: webBaseAddress,
  windmill: getEnvVar('API_BASE_URL', DEVELOPMENT_ADDRESS),
  supabase: supabaseBaseAddress,
  storage: storageBaseAddress,
};

export const baseAddressOf = (target: ApiTarget): string => ADDRESSES[target] ?? webBaseAddress;
