import {AppState} from 'react-native';
import {loadDrafts, saveDrafts} from '@/core/drafts/keptDrafts';
import {onOneTalkEvent, triggerOvraLogoutEvent} from '@/onetalk/eventHub';
import {setOneTalkLoggedIn} from '@/onetalk/loginState';
import type {SessionDetail, SessionMessage} from '@/onetalk/protocol';
import {registerOneTalkAPI} from '@/onetalk/registry';
import {noteConversationInView} from '@/onetalk/sync/unseen';
import {muteConsole} from '@/testing/muteConsole';
import {sessionDetail, sessionRow, talkOf, TestInbox} from '@/testing/testInbox';
import {json, signIn, TestServer} from '@/testing/testServer';
import {createTestWorkspace, type TestWorkspace} from '@/testing/testWorkspace';
import {chances} from '../../../../backend/inbox/habits';

const DAYS = 100;
const STEPS = 25;
const NAMES = ['Anna', 'Bob', 'Carl', 'Dora', 'Emil', 'Finn'];
/** Of so many rows the page tells by itself. The others it gives when its list is read on. */
const TOLD_ROWS = 3;
const LOOK_MS = 500;
/** No page of these days is later than that. */
const QUIET_MS = 12_000;

interface Letter extends SessionMessage {
  /** Whether the seller has had it in front of him. Of what he left before the rest had come, nobody can tell. */
  seen: 'no' | 'perhaps' | 'yes';
  rings: number;
}

/** One day of a seller with some buyers, on a page of its own habits. Gives all that he is told wrongly. */
async function liveThrough(seed: number, names: string[]): Promise<string[]> {
  const chance = chances(seed);
  const isDrawn = (part: number) => chance() < part;
  const between = (least: number, most: number) => least + chance() * (most - least);
  const pick = <Item>(items: readonly Item[]): Item => items[Math.floor(chance() * items.length)]!;
  const isSlow = isDrawn(0.5);
  const slowness = isSlow ? 5 : 1;
  /** Whether the page counts what comes in the conversation that it has open: never, for a moment, or until a click. */
  const countsOpen = pick(['never', 'briefly', 'always'] as const);
  const opens = pick(['whole', 'newestFirst', 'asKept'] as const);
  const opensByItself = isDrawn(0.5);
  /** Whether another device of his stores all that comes. */
  const isStored = isDrawn(0.5);

  const buyers = names.map(name => `${name} ${seed}.`);
  const faults: string[] = [];

  const talks = new Map<string, Letter[]>();
  const unread = new Map<string, number>();
  for (const cid of buyers) {
    talks.set(
      cid,
      talkOf(cid, 1, 8).map(message => ({...message, seen: 'yes', rings: 1})),
    );
    unread.set(cid, 0);
  }

  await signIn('token');
  // The backend. A buyer's number there is his place among them.
  new TestServer().replyWith(({path}: {path: string}) => {
    const [, number] = /^\/inquirers\/(\d+)\/messages/.exec(path) ?? [];
    if (number === undefined) {
      const at = buyers.findIndex(cid => path.includes(encodeURIComponent(cid)));
      return json({data: {id: at + 1, inquirer_id: at + 1}});
    }
    const letters = isStored ? talks.get(buyers[Number(number) - 1]!)! : [];
    const rows = letters.map(({messageId, role, content, time}, id) => ({
      id,
      ali_message_id: messageId,
      type: role,
      content,
      timestamp: time,
    }));
    return json({data: rows.reverse().slice(0, 10), total: rows.length});
  });

  // The page.
  let inbox: TestInbox;
  /** Rises with each document. What an earlier one was about to do is not done. */
  let document = 0;
  let hasList = false;
  /** What has yet to come to its row, and to its open conversation. */
  const unlisted = new Set<Letter>();
  const undrawn = new Set<Letter>();
  /** What the browser had not kept of a conversation. */
  const unkept = new Set<Letter>();
  let open: {cid: string; isClicked: boolean; isShown: boolean; from: number} | undefined;
  let told: string[] = [];
  let awaited: {id: string; since: number} | undefined;

  const later = (ms: number, act: () => void) => {
    const own = document;
    setTimeout(() => own === document && act(), ms);
  };
  /** None comes before an earlier one. */
  const upTo = (missing: Set<Letter>, talk: Letter[]) => {
    const end = talk.findIndex(letter => missing.has(letter));
    return end < 0 ? talk : talk.slice(0, end);
  };
  const rowOf = (cid: string) => {
    const talk = talks.get(cid)!;
    const last = upTo(unlisted, talk).at(-1)!;
    const coming = talk.filter(
      letter => letter.role === 'BUYER' && Number(letter.time) > Number(last.time),
    ).length;
    const unreadCount = Math.max(0, unread.get(cid)! - coming);
    return sessionRow(cid, {
      lastMsgId: last.messageId,
      modifyTime: String(last.time),
      lastMessageContent: last.content,
      unreadCount,
    });
  };
  function shown(): SessionDetail | null {
    if (!open?.isShown) return null;
    const {cid, from} = open;
    const messages = upTo(undrawn, talks.get(cid)!)
      .slice(from)
      .filter(letter => !unkept.has(letter))
      .map(({seen: _seen, rings: _rings, ...message}) => message);
    const {lastMsgId, modifyTime, lastMessageContent, unreadCount} = rowOf(cid);
    const isMissing = !messages.some(({messageId}) => messageId === lastMsgId);
    if (isMissing && awaited?.id !== lastMsgId) awaited = {id: lastMsgId, since: Date.now()};
    const isComing = isMissing && Date.now() - awaited!.since < 7000;
    return sessionDetail(cid, {
      messages,
      lastMsgId,
      modifyTime,
      lastMessageContent,
      unreadCount,
      ...(isComing && {isComing}),
    });
  }
  const list = () => [...buyers].sort((one, other) => lastTime(other) - lastTime(one)).map(rowOf);
  const toldRows = () => list().slice(0, TOLD_ROWS);
  function look() {
    if (!hasList) return;
    const rows = toldRows();
    const session = shown();
    const events = [
      {type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions: rows}},
      ...(session ? [{type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session}}] : []),
    ];
    const now = [JSON.stringify(rows), JSON.stringify(session && [session.messages, session.isComing])];
    events.filter((_event, at) => now[at] !== told[at]).forEach(event => inbox.post(event));
    told = now;
  }
  const lastTime = (cid: string) => Number(upTo(unlisted, talks.get(cid)!).at(-1)!.time);

  const doubt = (letter: Letter) => {
    if (letter.seen === 'no') letter.seen = 'perhaps';
  };
  /** The page counts nothing any more. If it has gone on by then, that looks as if he had read it elsewhere. */
  const readLater = (cid: string, ms: number) =>
    later(ms, () => {
      unread.set(cid, 0);
      if (open?.cid !== cid || !open.isShown) lettersOf(cid).forEach(doubt);
    });
  /** What the page has not drawn by then, and never counted, leaves no sign. */
  function leaveConversation() {
    if (open && undrawn.size > 0 && countsOpen !== 'always')
      lettersOf(open.cid)
        .filter(({rings}) => rings === 0)
        .forEach(doubt);
    open = undefined;
  }

  function openConversation(cid: string, isClicked = true) {
    if (isClicked) readLater(cid, 300 * slowness);
    if (open?.cid === cid) return open;
    leaveConversation();
    const own = {cid, isClicked, isShown: false, from: 0};
    open = own;
    awaited = undefined;
    later(between(200, 800) * slowness, () => {
      const talk = talks.get(cid)!;
      if (opens === 'newestFirst') {
        own.from = talk.length - 2;
        later(between(200, 600) * slowness, () => (own.from = 0));
      }
      if (opens === 'asKept') {
        const news = talk.slice(-1 - Math.floor(between(0, 3)));
        for (const letter of news) unkept.add(letter);
        later(between(200, 1000) * slowness, () => news.forEach(letter => unkept.delete(letter)));
      }
      own.isShown = true;
    });
    return own;
  }

  async function load() {
    document += 1;
    hasList = false;
    leaveConversation();
    told = [];
    unlisted.clear();
    undrawn.clear();
    unkept.clear();
    inbox.post({type: 'DOCUMENT'});
    later(between(200, 1000) * slowness, () => {
      hasList = true;
      if (opens === 'asKept') {
        const recent = buyers
          .map(cid => talks.get(cid)!.at(-1)!)
          .filter(({time}) => Date.now() - Number(time) < 60_000);
        for (const letter of recent) unlisted.add(letter);
        later(between(300, 1500) * slowness, () => recent.forEach(letter => unlisted.delete(letter)));
      }
      if (opensByItself) later(300, () => open ?? openConversation(buyers[0]!, false));
    });
  }

  function write(cid: string, role: SessionMessage['role'], content: string) {
    const talk = talks.get(cid)!;
    const messageId = `${cid}${talk.length + 1}`;
    const letter: Letter = {
      ...talkOf(cid, 1, 1)[0]!,
      role,
      content,
      messageId,
      // No two have the same.
      time: String(Math.max(Date.now(), Number(talk.at(-1)!.time) + 1)),
      seen: role === 'SELLER' ? 'yes' : 'no',
      rings: 0,
    };
    talk.push(letter);
    const isOpen = hasList && open?.cid === cid && (open.isClicked || open.isShown);
    if (role === 'BUYER' && (!isOpen || countsOpen !== 'never')) {
      unread.set(cid, unread.get(cid)! + 1);
      if (isOpen && countsOpen === 'briefly') readLater(cid, between(300, 1500));
    }
    if (!hasList) return;
    const behind = isDrawn(0.5) ? unlisted : undrawn;
    behind.add(letter);
    later(between(100, 800) * slowness, () => behind.delete(letter));
  }

  // The app.
  let workspace: TestWorkspace;
  let stopListening: () => void;
  let leave: (() => void) | undefined;
  let viewed: string | undefined;
  const held = () => workspace.store.getState();

  /** What the screen does. */
  let news = '';
  function follow() {
    const {selectedAliInquirer, aliInquirers, aliConversation, aliMessages} = held();
    if (!viewed || selectedAliInquirer?.ali_inquirer_id !== viewed || AppState.currentState === 'background')
      return;
    const talk = talks.get(viewed)!;
    const isShown = (id?: string) => aliMessages.some(row => row.ali_message_id === id);
    const last = talk.findLastIndex(({messageId}) => isShown(messageId));
    const row = aliInquirers.find(({id}) => id === viewed);
    const isAllHere = aliConversation === 'here' || isShown(row?.sessionMeta.lastMsgId);
    for (const letter of talk.slice(0, last + 1)) {
      if (letter.seen === 'yes') continue;
      letter.seen = isAllHere ? 'yes' : 'perhaps';
    }
    const now = [row?.sessionMeta.lastMsgId, row?.unread_count, aliConversation].join();
    if (now === news) return;
    news = now;
    void held().refreshAliInquirerMessages(selectedAliInquirer);
  }

  /** He has the whole list in front of him. */
  function scrollDown() {
    const {aliInquirers, aliInquirerLoadingMore, aliInquirersEnd, loadMoreAliInquirers} = held();
    if (aliInquirers.length === 0 || aliInquirers.length >= buyers.length) return;
    if (!aliInquirerLoadingMore && aliInquirersEnd === 'unknown')
      void loadMoreAliInquirers(aliInquirers.at(-1)!.ali_inquirer_id);
  }

  async function startApp() {
    inbox = new TestInbox();
    inbox.methods.loadSessionDetail = async ({ali_inquirer_id: cid}) => {
      const own = openConversation(cid);
      inbox.tellProgress();
      const isAwaited = () => open === own && !own.isShown;
      while (isAwaited()) await new Promise(resolve => setTimeout(resolve, 200));
      return open === own ? shown() : null;
    };
    inbox.methods.readOpenSession = () => shown();
    inbox.methods.loadSessionList = toldRows;
    inbox.methods.scrollLoadSessionList = ({ali_inquirer_id: anchor}) => {
      const rows = list();
      const start = rows.findIndex(({cid}) => cid === anchor);
      return rows.slice(start, start + TOLD_ROWS);
    };
    registerOneTalkAPI(() => inbox.host);
    workspace = createTestWorkspace();
    stopListening = workspace.listen();
    workspace.store.subscribe(follow);
    workspace.store.subscribe(scrollDown);
    setOneTalkLoggedIn(true, {id: 's1'});
    await load();
  }
  async function endApp() {
    goBack();
    await saveDrafts();
    triggerOvraLogoutEvent();
    stopListening();
    document += 1;
    hasList = false;
    leaveConversation();
    unlisted.clear();
    undrawn.clear();
    unkept.clear();
    await loadDrafts(`${seed} ${Date.now()}`);
  }

  function goBack() {
    leave?.();
    leave = viewed = undefined;
  }
  function tap(cid: string) {
    goBack();
    const row = held().aliInquirers.find(({id}) => id === cid);
    if (!row) return;
    viewed = cid;
    news = '';
    leave = noteConversationInView(cid);
    held().onAliInquirerSelect(row);
  }

  const stopHearing = onOneTalkEvent('NEW_TM_UNREAD_MESSAGES', ({sessions}) => {
    for (const {cid, lastMessageContent} of sessions) {
      if (!cid) continue;
      const letter = talks.get(cid)!.find(({content}) => content === lastMessageContent);
      // Of several messages that have come to a row at once, it quotes the last, be that an automatic reply.
      if (lastMessageContent.startsWith('closed')) {
        lettersOf(cid).at(-1)!.rings = 1;
        continue;
      }
      const wrong =
        letter?.role !== 'BUYER'
          ? 'rings with the seller’s words'
          : letter.seen === 'yes'
            ? 'rings though seen'
            : letter.rings > 0 && 'rings again';
      if (letter) letter.rings++;
      if (wrong) faults.push(`${wrong}: ${lastMessageContent}`);
    }
  });

  async function pass(ms: number) {
    for (let left = ms; left > 0; left -= LOOK_MS) {
      await jest.advanceTimersByTimeAsync(Math.min(left, LOOK_MS));
      look();
    }
  }

  const lettersOf = (cid: string) => talks.get(cid)!.filter(({role}) => role === 'BUYER');
  function check() {
    for (const {id: cid, unread_count: count} of held().aliInquirers) {
      const letters = lettersOf(cid);
      const newest = letters.at(-1)!;
      if (count > 0 && letters.every(({seen}) => seen === 'yes')) faults.push(`false mark: ${cid}`);
      if (count > letters.filter(({seen}) => seen !== 'yes').length) faults.push(`counts too many: ${cid}`);
      if (count === 0 && letters.some(({seen}) => seen === 'no')) faults.push(`lost mark: ${cid}`);
      if (newest.seen === 'no' && newest.rings === 0) faults.push(`never rang: ${newest.content}`);
    }
  }

  let said = 0;
  const buyerWrites = (cid = pick(buyers)) => {
    write(cid, 'BUYER', `${cid} says ${++said}`);
    if (isDrawn(0.2)) setTimeout(() => write(cid, 'SELLER', `closed today ${++said}`), between(1000, 4000));
  };
  /** Something comes while the seller does something else. */
  const soon = () => {
    if (isDrawn(0.4)) setTimeout(buyerWrites, between(0, 4000) * slowness);
  };
  const readElsewhere = (cid: string) => {
    unread.set(cid, 0);
    for (const letter of lettersOf(cid)) letter.seen = 'yes';
  };
  /** Only the page's count tells of it, and that is 0 already where the page has opened the conversation. */
  const canBeHeard = (cid: string) =>
    open?.cid !== cid && unread.get(cid)! > 0 && toldRows().some(row => row.cid === cid);

  const steps: (() => unknown)[] = [
    () => buyerWrites(),
    () => buyerWrites(),
    () => {
      const cid = pick(buyers);
      buyerWrites(cid);
      buyerWrites(cid);
    },
    // Reads.
    async () => {
      soon();
      const cid = pick(buyers);
      tap(cid);
      await pass(QUIET_MS);
      if (isDrawn(0.4)) {
        write(cid, 'SELLER', `own ${++said}`);
        await pass(pick([300, 1000, QUIET_MS]));
      }
      goBack();
    },
    // Reads one behind the other.
    async () => {
      for (const cid of [pick(buyers), pick(buyers)]) {
        soon();
        tap(cid);
        await pass(QUIET_MS);
      }
      goBack();
    },
    // By mistake.
    async () => {
      soon();
      tap(pick(buyers));
      await pass(between(0, 150) * slowness);
      goBack();
    },
    async () => {
      soon();
      tap(pick(buyers));
      await pass(between(0, 150) * slowness);
      tap(pick(buyers));
      await pass(QUIET_MS);
      goBack();
    },
    async () => {
      await pass(2 * QUIET_MS);
      const cid = pick(buyers);
      if (!canBeHeard(cid)) return;
      readElsewhere(cid);
      await pass(1500);
      if (isDrawn(0.5)) write(cid, 'SELLER', `from elsewhere ${++said}`);
    },
    async () => {
      tap(pick(buyers));
      await pass(QUIET_MS);
      AppState.currentState = 'background';
      soon();
      await pass(QUIET_MS);
      AppState.currentState = 'active';
      news = '';
      follow();
      await pass(QUIET_MS);
      goBack();
    },
    async () => {
      soon();
      await load();
    },
    async () => {
      await pass(2 * QUIET_MS);
      await endApp();
      const cid = pick(buyers);
      const unseen = lettersOf(cid).filter(({seen}) => seen !== 'yes').length;
      if (isDrawn(0.5)) write(cid, 'BUYER', `${cid} says ${++said}`);
      // Nothing tells that from a conversation that the page has opened before its row was up to date.
      else if (unread.get(cid) === unseen && !(opensByItself && opens === 'asKept')) readElsewhere(cid);
      await jest.advanceTimersByTimeAsync(pick([1000, 100_000]));
      await startApp();
    },
  ];

  await startApp();
  await pass(QUIET_MS);
  for (let step = 0; step < STEPS; step++) {
    await pick(steps)();
    await pass(pick([500, 2000, 2 * QUIET_MS]));
    if (isDrawn(0.5)) {
      await pass(2 * QUIET_MS);
      check();
    }
  }
  await pass(2 * QUIET_MS);
  check();
  await endApp();
  stopHearing();
  return faults;
}

it('marks each buyer who has written what the seller has not seen, and rings once for each message', async () => {
  muteConsole();
  jest.spyOn(console, 'info').mockImplementation(() => undefined);
  jest.useFakeTimers();
  const wrong: [number, string[]][] = [];
  for (let seed = 0; seed < DAYS; seed++) {
    const faults = await liveThrough(seed, seed % 2 ? NAMES.slice(0, TOLD_ROWS) : NAMES);
    if (faults.length > 0) wrong.push([seed, faults]);
  }
  jest.useRealTimers();
  expect(wrong).toEqual([]);
}, 120_000);
