export interface AuthData {
  accessToken: string;
  refreshToken: string;
  userId: string;
  expiresAt: Date;
}

export type TokenRefreshCallback = (refreshToken: string) => Promise<AuthData>;
