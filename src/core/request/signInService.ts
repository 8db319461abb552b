import {getEnvVar} from '../env';
import {fetchInTime} from './fetchInTime';

/** The user behind an access token of the hosted sign-in service. */
export interface HostedUser {
  id: string;
  email?: string;
  created_at: string;
  identities?: {provider: string; identity_data?: HostedNames}[];
  user_metadata?: HostedNames & {email?: string};
  app_metadata?: Record<string, unknown>;
}

interface HostedNames {
  name?: string;
  full_name?: string;
  user_name?: string;
  preferred_username?: string;
}

/** The two operations that the app uses of the hosted sign-in service. Neither keeps a session. */
interface SignInServiceClient {
  /** The address at which the provider asks the user; it leads back to `returnAddress` with the tokens. */
  startOAuth(provider: 'wechat', returnAddress: string): Promise<{url?: string; error?: string}>;
  getUser(accessToken: string): Promise<{user?: HostedUser; error?: string}>;
}

function createClient(address: string, publicKey: string): SignInServiceClient {
  return {
    async startOAuth(provider, returnAddress) {
      const query = new URLSearchParams({provider, redirect_to: returnAddress});
      return {url: `${address}/auth/v1/authorize?${query}`};
    },
    async getUser(accessToken) {
      try {
        const headers = {apikey: publicKey, Authorization: `Bearer ${accessToken}`};
        return await fetchInTime(`${address}/auth/v1/user`, {headers}, async ({reply}) =>
          reply.ok
            ? {user: (await reply.json()) as HostedUser}
            : {error: `The sign-in service answered ${reply.status}`},
        );
      } catch {
        return {error: 'The sign-in service did not answer'};
      }
    },
  };
}

let client: SignInServiceClient | null = null;

/** The app's one client of the hosted sign-in service. */
export function getSupabaseClient(): SignInServiceClient {
  if (client) return client;
  const address = getEnvVar('EXPO_PUBLIC_SUPABASE_URL');
  const publicKey = getEnvVar('EXPO_PUBLIC_SUPABASE_ANON_KEY');
  if (!address || !publicKey) throw new Error('Supabase URL and ANON_KEY must be configured');
  client = createClient(address, publicKey);
  return client;
}
