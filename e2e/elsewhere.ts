import {expect, type Page} from '@playwright/test';
import type {BackendControls, SeenRequest} from '../backend/testing/controls.ts';
import {showPage} from './steps.ts';

/** Something that another device, another tab or a colleague does, and where it shows here. */
export interface ChangeElsewhere {
  name: string;
  /** Goes to where it is to be seen, from the screen that the app opens on. */
  open: (page: Page) => Promise<unknown>;
  change: (backend: BackendControls) => unknown;
  shows: string | RegExp;
}

/** The user turns away for so long, and back to the app. */
export async function turnBackAfter(page: Page, awayMs: number) {
  await showPage(page, 'hidden');
  await page.evaluate(ms => {
    const now = Date.now;
    Date.now = () => now() + ms;
  }, awayMs);
  await showPage(page, 'visible');
}

const AWAY_MS = 120_000;

export async function expectSeenAfterReturn(page: Page, backend: BackendControls, change: ChangeElsewhere) {
  await change.open(page);
  await change.change(backend);
  await turnBackAfter(page, AWAY_MS);
  await expect(page.getByText(change.shows).filter({visible: true}).first()).toBeVisible({timeout: 3000});
}

/** The preflight of the network and the resume of a stream are no reading. */
const isReading = ({method, path}: SeenRequest) => method === 'GET' && !/^\/(ping)?$/.test(path);

/** Whoever only looked elsewhere costs the line next to nothing. */
export async function expectQuietReturn(page: Page, backend: BackendControls) {
  await expect(async () => {
    backend.clearRequests();
    await page.waitForTimeout(2000);
    expect(backend.requests.filter(isReading)).toEqual([]);
  }).toPass();
  await turnBackAfter(page, AWAY_MS);
  await page.waitForTimeout(3000);
  const asked = backend.requests.filter(isReading).map(({path}) => path);
  expect(asked.length, asked.join()).toBeLessThanOrEqual(5);
}

export const renameChat = ({state}: BackendControls) => {
  const chat = state.chats.all().find(({name}) => name === '德国球阀客户挖掘')!;
  chat.name = '在电脑上改的名';
};

export const addFile = ({state}: BackendControls) =>
  state.files.insert({
    user_id: state.demoUser.user_id,
    chat_id: state.chats.all()[0]!.id,
    key: `${state.demoUser.user_id}/1/new.md`,
    meta: {file_name: '在电脑上生成的.md'},
  });

export const writeMessage = ({state}: BackendControls) => {
  const chat = state.chats.all().find(({name}) => name === '德国球阀客户挖掘')!;
  state.messages.insert({chat_id: chat.id, type: 'USER', message: '在电脑上问的'});
};

export const addColleague = ({state}: BackendControls) => {
  const {user_id} = state.users.insert({nickname: '新来的同事'});
  state.memberships.insert({org_id: state.organizations.all()[0]!.id, user_id});
};

export const spendAsColleague = ({state}: BackendControls) => {
  const colleague = state.memberships.find(({user_role}) => user_role === 'member')!;
  state.ledger.insert({user_id: colleague.user_id, total_points: -1234, biz_type: 1});
};

export const deleteChat = ({state}: BackendControls) =>
  state.chats.delete(state.chats.find(({name}) => name === '德国球阀客户挖掘')!.id);

export const unbindMailbox = ({state}: BackendControls) =>
  state.mailAccounts.delete(state.mailAccounts.find(({email}) => email.startsWith('sales@'))!.id);

export const renameTag = ({state}: BackendControls) => {
  state.tags.find(({name}) => name === '广交会认识')!.name = '在电脑上改的标签';
};
