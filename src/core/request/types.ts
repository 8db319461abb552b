/** What a call through `apiCall` came to. A result without `error` is a success. */
export interface ApiResult<Body = unknown> {
  /** The parsed reply; the raw bytes for object storage; absent for a reply without content. */
  data?: Body;
  /** A text fit to be shown. Object storage and calls that skip the body never carry one: look at `status`. */
  error?: string;
  /** The HTTP status, or 401 and 500 where the call ended on the device. */
  status: number;
  /**
   * No verdict: the network was away, the server in trouble or too busy, or what came made no sense.
   * Such a result says nothing about the session or the data and must end or empty neither. It may still
   * carry a reason of the server's own.
   */
  noAnswer?: true;
}

export type ApiTarget = 'web' | 'windmill' | 'supabase' | 'storage';

type QueryValue = string | number | boolean;

/** Query values by key; a list travels as one value joined by commas. */
export type QueryParams = Record<string, QueryValue | readonly QueryValue[]>;

/** The signed-in user's record. */
export interface UserInfo {
  id: number;
  user_id: string;
  nickname: string;
  username: string;
  /** Empty when none is bound. */
  email: string;
  /** Empty when none is bound. */
  phone: string;
  /** Path inside the bucket "avatars"; empty without a picture. */
  avatar: string;
  org_id?: number;
  org_name?: string;
  org_role?: 'member' | 'admin' | 'super_admin';
  /** "pending" while an invitation waits for the user's answer. */
  org_status?: 'active' | 'pending' | 'inactive' | 'rejected';
  user_role?: string;
  created_at: string;
  /** True once the first-visit tour was seen. */
  first_accessed: boolean;
}
