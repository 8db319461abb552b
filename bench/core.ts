import {fetchAllProspectCompanies, type ProspectCompany} from '@/api/prospects';
import {applyStreamEvent} from '@/state/chat/streams/applyStreamEvent';
import {createChatCache} from '@/state/chat/messages/chatCache';
import {filterChats} from '@/chat/list/useShownChats';
import {appendTendataRecords} from '@/state/chat/actions/changeActions';
import {createMessageLists} from '@/state/chat/messages/messageLists';
import type {ChatMessage, TendataRecord} from '@/state/chat/types';
import {arrayBufferToBase64} from '@/core/base64';
import {emitCrossPlatformEvent, onCrossPlatformEvent} from '@/core/eventBus';
import {apiCall} from '@/core/request/apiCall';
import {SimpleCompression, SimpleCrypto} from '@/core/storage/crypto';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {formatRelativeOrFullTimestamp} from '@/core/time';
import {sortCompaniesByMode} from '@/state/customers/companySorting';
import {cutAnswer} from '@/messages/bubble/cutAnswer';
import {markdownToPlainText} from '@/markdown/plainText';
import {readMarkdown, type ReadMarkdown} from '@/markdown/parsing/readMarkdown';
import {extractFilePaths} from '@/state/workspace/files/fileLinks';
import type {Conversation} from '@/state/workspace/types';
import {installLocalStorage} from './browserStore.ts';
import {isMissed, medianOfThree, type Figure} from './figures.ts';
import {writeReport} from './reportText.ts';
import {timeBoth, type TimedCase} from './timing.ts';

const MEGABYTE = 1024 * 1024;
const times = <T>(count: number, make: (at: number) => T) => Array.from({length: count}, (_, at) => make(at));

interface Comparison {
  what: string;
  small: TimedCase;
  large: TimedCase;
  ratioAtMost: number;
}

/** The same work on two sizes. */
const bySize = (
  what: string,
  [small, large]: [number, number],
  ratioAtMost: number,
  makeCase: (size: number) => TimedCase,
): Comparison => ({what, small: makeCase(small), large: makeCase(large), ratioAtMost});

const company = (id: number): ProspectCompany => ({
  id,
  display_name: `Ventile ${id} GmbH`,
  priority: `p${id % 5}`,
  created_at: `2026-0${1 + (id % 9)}-1${id % 10}T0${id % 10}:04:05.123456`,
});

const LARGEST_BOOK = 20_000;

const replyOf = (body = '{"data":[]}') => new Response(body, {headers: {'Content-Type': 'application/json'}});

/** An instant backend whose books have this size. Its pages take turns, so a small book's are no more at hand. */
function backendWith(total: number): typeof fetch {
  const pages = times(LARGEST_BOOK / 50, page =>
    JSON.stringify({data: times(50, at => company(page * 50 + at)), total}),
  );
  let served = 0;
  return async () => replyOf(pages[served++ % pages.length]);
}

/**
 * Whatever the size of one book, a run loads 100,000 companies and keeps the last 20,000, as the app keeps what it
 * loads. So every run pays alike for memory: the best of short runs would be one that the collector has left out.
 */
function loadCompanies(count: number): TimedCase {
  const backend = backendWith(count);
  const repeats = 100_000 / count;
  const kept: unknown[] = [];
  return {
    repeats,
    prepare: () => (globalThis.fetch = backend),
    run: async () => {
      for (let load = 0; load < repeats; load++) {
        kept.push(await fetchAllProspectCompanies({}, 50, 'token'));
        if (kept.length * count > LARGEST_BOOK) kept.shift();
      }
    },
  };
}

const cachedAnswer: ChatMessage[] = [{id: 1, type: 'SYSTEM', message: '阀门'.repeat(200)}];

/** Puts chats into the device store and gives the cache that removes them. */
async function cacheChats(count: number) {
  const lists = createMessageLists();
  const cache = createChatCache(lists);
  for (let chatId = 1; chatId <= count; chatId++) {
    lists.put(chatId, cachedAnswer);
    cache.save(chatId);
  }
  // Changes wait for each other, so the last one that comes back was written after all others.
  await cache.remove(count + 1);
  return cache;
}

function clearCaches(count: number): TimedCase {
  let cache: Awaited<ReturnType<typeof cacheChats>>;
  return {
    prepare: async () => {
      cache = await cacheChats(count);
    },
    run: () => cache.removeAll(),
  };
}

const callWithCaches = (count: number): TimedCase => ({
  prepare: async () => {
    globalThis.fetch = async () => replyOf();
    localStorage.clear();
    await cacheChats(count);
    const expiresAt = new Date(Date.now() + 3_600_000);
    const session = {accessToken: 'token', refreshToken: 'refresh', userId: 'u1', expiresAt};
    await getGlobalAuthTokenStorage().setAllAuthData(session);
  },
  run: async () => {
    for (let call = 0; call < 200; call++) await apiCall('/chats');
  },
});

function readGrowingText(length: number): TimedCase {
  const text = writeReport(length);
  return {
    run: () => {
      let read: ReadMarkdown | undefined;
      for (let end = 24; end < text.length; end += 24) read = readMarkdown(text.slice(0, end), read);
    },
  };
}

const SENTENCE =
  '采购多由**区域分销商**完成，终端工厂只在大修期间直接询价，交期 25~40 天，详见[名录](https://a.example/v)；';
const TABLE_HEAD = '| 公司 | 城市 | 年进口额 |\n| --- | --- | ---: |\n';
const TABLE_ROW = '| Nordventil GmbH | **Hamburg** | 1,280,000 |\n';

/** The last pieces of one block that goes on and on. */
function readOnInBlock(text: string): TimedCase {
  const from = text.length - 100 * 24;
  let begun: ReadMarkdown;
  return {
    prepare: () => {
      begun = readMarkdown(text.slice(0, from), readMarkdown(text.slice(0, from - 600)));
    },
    run: () => {
      let read = begun;
      for (let end = from + 24; end <= text.length; end += 24) read = readMarkdown(text.slice(0, end), read);
    },
    repeats: 100,
  };
}

const growParagraph = (length: number): TimedCase =>
  readOnInBlock(SENTENCE.repeat(length / SENTENCE.length + 1).slice(0, length));

const growTable = (rows: number): TimedCase => readOnInBlock(TABLE_HEAD + TABLE_ROW.repeat(rows));

/** One more piece of an answer that carries trade records: its text is cut anew, its cards are not read anew. */
function addPieceBesideRecords(count: number): TimedCase {
  const records = times(
    count,
    (id): TendataRecord => ({id: String(id), date: '2026-01-05'}) as TendataRecord,
  );
  const text = writeReport(5_000);
  const actions = appendTendataRecords({message: text.slice(0, 100)}, records);
  let messages: ChatMessage[] = [{id: 1, type: 'SYSTEM', message: text, actions}];
  return {
    prepare: () => {
      messages = [{id: 1, type: 'SYSTEM', message: text, actions}];
    },
    run: () => {
      for (let piece = 0; piece < 200; piece++) {
        messages = applyStreamEvent(messages, {type: 'f', mid: 1, v: '阀门'}, {chatId: 7});
        cutAnswer(messages[0]!);
      }
    },
  };
}

function raiseEvent(othersListening: number): TimedCase {
  let stop: (() => void)[] = [];
  return {
    prepare: () => {
      stop.forEach(end => end());
      stop = times(othersListening, () => onCrossPlatformEvent('credit_done', () => undefined));
    },
    run: () => {
      for (let event = 0; event < 100_000; event++) emitCrossPlatformEvent('customer:refreshCompanies', {});
    },
  };
}

function searchChats(count: number): TimedCase {
  const chats = times(
    count,
    (id): Conversation =>
      ({id, name: `关于 Ventile ${id}`, latest_message: '请查一下这家公司'}) as Conversation,
  );
  return {run: () => filterChats(chats, 'gmbh')};
}

/** How often sorting looks at a date: reading dates is what makes a sort slow. */
function countDatesRead(count: number): number {
  let read = 0;
  const companies = times(count, id => {
    const {created_at, ...rest} = company(id);
    return {
      ...rest,
      get created_at() {
        read++;
        return created_at;
      },
    };
  });
  sortCompaniesByMode(companies, 'priority_desc');
  return read;
}

const codeText = (bytes: number): TimedCase => {
  const text = 'aab7\\'.repeat(bytes / 5);
  return {
    run: () =>
      SimpleCompression.decompress(
        SimpleCrypto.decrypt(SimpleCrypto.encrypt(SimpleCompression.compress(text))),
      ),
  };
};

const LABELLED = times(10_000, at => `2026-01-05T03:04:05.${String(at).padStart(6, '0')}`);

const COMPARISONS: Comparison[] = [
  bySize('Reading a growing answer, 10,000 and 20,000 characters', [10_000, 20_000], 2.3, readGrowingText),
  bySize('One more piece of a paragraph of 5,000 and 25,000 characters', [5_000, 25_000], 7, growParagraph),
  bySize('One more piece of a table of 100 and 300 rows', [100, 300], 4, growTable),
  bySize('One more piece beside 10 and 5,000 trade records', [10, 5_000], 1.2, addPieceBesideRecords),
  bySize('Plain text of 40,000 and 80,000 open brackets', [40_000, 80_000], 2.3, length => {
    const text = '['.repeat(length);
    return {run: () => markdownToPlainText(text)};
  }),
  bySize('File links among 20,000 and 200,000 open brackets', [20_000, 200_000], 12, length => {
    const text = `${'['.repeat(length)} [报告](u1/12/a.md)`;
    return {run: () => extractFilePaths(text)};
  }),
  bySize('Searching 500 and 5,000 chats', [500, 5_000], 11, searchChats),
  bySize('Loading 2,000 and 20,000 companies', [2_000, 20_000], 11, loadCompanies),
  bySize('200 requests beside 0 and 1,000 cached chats', [0, 1_000], 1.2, callWithCaches),
  bySize('Clearing 100 and 1,000 cached chats', [100, 1_000], 11, clearCaches),
  bySize('An event beside 0 and 1,000 listeners to others', [0, 1_000], 1.2, raiseEvent),
  bySize('Coding 1 and 10 MB for the desktop store', [MEGABYTE, 10 * MEGABYTE], 12, codeText),
  bySize('Base64 of 2 and 20 MB', [2 * MEGABYTE, 20 * MEGABYTE], 11, bytes => {
    const {buffer} = new Uint8Array(bytes).fill(77);
    return {run: () => arrayBufferToBase64(buffer)};
  }),
  {
    what: '10,000 dates read, and written as labels',
    small: {run: () => LABELLED.forEach(text => new Date(`${text.slice(0, 23)}Z`).getTime())},
    large: {run: () => LABELLED.forEach(text => formatRelativeOrFullTimestamp(text))},
    ratioAtMost: 5,
  },
];

/** Plain functions of the app whose time must not run away from the size of their work. */
export async function measure(): Promise<Figure[]> {
  installLocalStorage();
  const figures: Figure[] = [
    {
      what: 'Dates read to sort 2,000 and 20,000 companies',
      unit: '',
      small: countDatesRead(2_000),
      large: countDatesRead(20_000),
      ratioAtMost: 10,
    },
  ];
  for (const {what, small, large, ratioAtMost} of COMPARISONS) {
    const compare = async (): Promise<Figure> => ({
      what,
      unit: 'ms',
      ...(await timeBoth(small, large)),
      ratioAtMost,
    });
    const first = await compare();
    // One bad moment of the machine is no verdict.
    figures.push(isMissed(first) ? (await medianOfThree(async () => [await compare()]))[0]! : first);
  }
  return figures;
}
