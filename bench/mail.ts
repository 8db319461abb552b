import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {bodyOf} from '@/email/detail/bodyOf';
import {getSenderName, splitSender} from '@/email/sender';
import {createEmailStore} from '@/state/email/emailStore';
import {installLocalStorage} from './browserStore.ts';
import type {Figure} from './figures.ts';
import {timeBoth, type TimedCase} from './timing.ts';

const PAGE = 15;
const LAST_PAGE = 100;
const ACCOUNT = {id: 1, email: 'a@x.cn'};
const FOLDER = {name: 'INBOX', selectable: true};

function endlessMailbox(address: string | URL | Request): Promise<Response> {
  const offset = Number(new URL(String(address)).searchParams.get('offset'));
  const data = Array.from({length: PAGE}, (_, at) => {
    const id = offset + at;
    return {id, uid: id, from: '"Li Wei" <li@x.cn>', subject: `Order ${id}`, preview: 'Dear Lin, '.repeat(9)};
  });
  return Promise.resolve(Response.json({data}));
}

function pageNumber(number: number): TimedCase {
  let email: ReturnType<typeof createEmailStore>;
  const load = (page: number, folder = FOLDER) =>
    email.store.getState().fetchEmailList((page - 1) * PAGE, undefined, ACCOUNT, folder);
  return {
    async prepare() {
      email = createEmailStore();
      // Both cases leave the collector as much to do: the short folder's rest goes into another.
      for (let page = 1; page <= LAST_PAGE - number; page++) await load(page, {...FOLDER, name: 'Other'});
      for (let page = 1; page < number; page++) await load(page);
    },
    run: () => load(number),
  };
}

function hostileTexts(length: number): TimedCase {
  const texts = [' ', '<', '<a'].map(piece => `a${piece.repeat(length / piece.length)}@`);
  // One pass takes a tenth of a millisecond, which is too near the clock's noise.
  const passes = Array.from({length: 50}, () => texts).flat();
  return {
    run: () =>
      passes.map(text => [
        getSenderName({from: text, from_email: ''}),
        splitSender(text),
        bodyOf({body_text: text}),
      ]),
  };
}

/** Long folders, and texts that a stranger has made long. */
export async function measure(): Promise<Figure[]> {
  installLocalStorage();
  await getGlobalAuthTokenStorage().setAllAuthData({
    accessToken: 'token',
    refreshToken: 'refresh',
    userId: 'u1',
    expiresAt: new Date(Date.now() + 3_600_000),
  });
  const {fetch} = globalThis;
  globalThis.fetch = endlessMailbox;
  try {
    return [
      {
        what: 'mail: page 2 and page 100',
        unit: 'ms',
        ...(await timeBoth(pageNumber(2), pageNumber(LAST_PAGE))),
        ratioAtMost: 1.2,
      },
      {
        what: 'mail: sender and body of 20k and 40k characters, 50 times',
        unit: 'ms',
        ...(await timeBoth(hostileTexts(20_000), hostileTexts(40_000))),
        ratioAtMost: 2.2,
      },
    ];
  } finally {
    globalThis.fetch = fetch;
  }
}
