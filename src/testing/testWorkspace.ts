import type {AuthData} from '@/core/session/types';
import {createWorkspace, type Workspace} from '@/state/workspace/workspace';
import {json, signIn, type SentRequest} from './testServer';

export const sessionOf = (userId: string, accessToken = `token-${userId}`): AuthData => ({
  accessToken,
  refreshToken: 'refresh',
  userId,
  expiresAt: new Date(Date.now() + 3_600_000),
});

export interface TestWorkspace extends Workspace {
  clearSession: jest.Mock;
  /** Signs in, changes the user, or signs out with null. */
  setSession(session: AuthData | null): Promise<void>;
}

/** A workspace store with a phone around it. */
export function createTestWorkspace(): TestWorkspace {
  const workspace = createWorkspace();
  const clearSession = jest.fn(() => Promise.resolve());
  return {
    ...workspace,
    clearSession,
    async setSession(session) {
      if (session) await signIn(session.accessToken);
      workspace.follow({session, clearSession, isMobileLayout: true, openPath: jest.fn()});
    },
  };
}

/** Lets every request that is under way come to its end. */
export async function settle(): Promise<void> {
  for (let turn = 0; turn < 20; turn += 1) await new Promise(resolve => setImmediate(resolve));
}

/** Answers a page of a list as the backend does. */
export function pageOf<Row>(rows: readonly Row[], {path}: SentRequest): Response {
  const query = new URLSearchParams(path.split('?')[1]);
  const [page, pageSize] = [Number(query.get('page')), Number(query.get('pageSize'))];
  return json({data: rows.slice((page - 1) * pageSize, page * pageSize), total: rows.length, pageSize});
}
