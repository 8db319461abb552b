/** The signed-in user's session. */
export interface AuthData {
  accessToken: string;
  refreshToken: string;
  userId: string;
  expiresAt: Date;
}

/** Turns a refresh token into a new session. */
export type TokenRefreshCallback = (refreshToken: string) => Promise<AuthData>;
