import {
  getEmailMessagesNew,
  markEmailAsRead,
  type EmailAccount,
  type EmailFolder,
  type EmailMessage,
} from '@/api/email';
import {phaseAfterFailure} from '@/core/loadPhase';
import {isMissing} from '@/api/results';
import {mergePage, uidOf} from './mergePage';
import type {EmailAccess, EmailState, PageMembers, Paging} from './types';

const EMAIL_LIMIT = 15;
/** What was read longer ago may have been deleted elsewhere. */
const RECENT_MS = 60_000;
const NOT_ENDED = {isLoadingMore: false, hasMore: true, isCutOff: false};
const AT_REST: Paging = {phase: 'unread', isLoading: false, ...NOT_ENDED};

interface Place {
  account: EmailAccount;
  folder: EmailFolder;
  key: string;
}

const getEmailListKey = (account: EmailAccount, folder: EmailFolder) => `${account.id}-${folder.name}`;

const placeOf = (account: EmailAccount | null, folder: EmailFolder | null): Place | undefined =>
  account && folder ? {account, folder, key: getEmailListKey(account, folder)} : undefined;

const selectedPlace = (state: EmailState) => placeOf(state.selectedEmailAccount, state.selectedEmailFolder);

/** Selectors for the selected folder. */
export const shownListKey = (state: EmailState) => selectedPlace(state)?.key ?? '';
export const shownPaging = (state: EmailState) => state.paging[shownListKey(state)] ?? AT_REST;

/** More new mail has come than a page holds: between this full first page and the held rows some may be missing. */
function leavesGap(held: EmailMessage[], firstPage: EmailMessage[]): boolean {
  if (held.length === 0) return false;
  const uids = new Set(firstPage.map(uidOf));
  return !held.some(mail => uids.has(uidOf(mail)));
}

function readPage({account, folder}: Place, offset: number) {
  const query = {account_id: account.id, folder: folder.name, offset, limit: EMAIL_LIMIT, flags: true};
  return getEmailMessagesNew(query).then(
    reply => ({page: reply?.data ?? [], isFull: (reply?.sentCount ?? 0) >= EMAIL_LIMIT, isGone: false}),
    error => {
      console.error('Failed to fetch email list:', error);
      return {page: undefined, isFull: false, isGone: isMissing(error)};
    },
  );
}

export function pageMembers({get, set, questions}: EmailAccess): PageMembers {
  /** By list key: how often the list was asked for anew. A page that was asked for before no longer fits it. */
  const replacements = new Map<string, number>();
  /** By list key: when its last row was read. */
  const endReadAt = new Map<string, number>();

  function setPaging(key: string, change: Partial<Paging>): void {
    const {paging} = get();
    set({paging: {...paging, [key]: {...(paging[key] ?? AT_REST), ...change}}});
  }

  const startAnew = (key: string) => replacements.set(key, (replacements.get(key) ?? 0) + 1);

  /** Call before a wait. The result tells afterwards whether the list is still the one that was asked for. */
  function watchList(key: string): () => boolean {
    const [isSameSession, replacement] = [questions.watch(), replacements.get(key)];
    return () => isSameSession() && replacements.get(key) === replacement;
  }

  /**
   * Deletions elsewhere draw the later mails up, past where the next page begins. When the last held page tells of some,
   * all that is held is read again: where they were it doesn't tell.
   */
  async function takeDeletions(place: Place): Promise<void> {
    const {key} = place;
    const isCurrent = watchList(key);
    const held = get().emailList[key] ?? [];
    const uids = new Set(held.map(uidOf));
    const last = await readPage(place, Math.max(0, held.length - EMAIL_LIMIT));
    if (!last.page || last.page.every(mail => uids.has(uidOf(mail)))) return;

    const all = new Map<string, EmailMessage>();
    // One after the other: a mailbox that was scrolled far has many pages.
    for (let offset = 0; offset < held.length; offset += EMAIL_LIMIT) {
      const {page} = await readPage(place, offset);
      if (!page || !isCurrent()) return;
      for (const mail of page) all.set(uidOf(mail), mail);
    }
    const {emailList} = get();
    const rows = mergePage(emailList[key] ?? [], [...all.values()], {isFirst: true, isLast: true});
    set({emailList: {...emailList, [key]: rows}});
  }

  /** Gives the page, none after a failure, whether it came full, and whether it still counts. */
  async function loadPage(place: Place, offset: number, isReplacing: boolean) {
    const {key} = place;
    if (isReplacing) {
      startAnew(key);
      setPaging(key, {isLoading: true, ...NOT_ENDED});
    }
    const isCurrent = watchList(key);
    const {page, isFull, isGone} = await readPage(place, offset);
    if (isGone) void get().checkMailboxes();
    const counts = isCurrent();
    if (counts && page) {
      const {emailList} = get();
      let held = isReplacing ? [] : (emailList[key] ?? []);
      // Paging only goes on from the last row and would never fill the gap, so the list starts anew.
      if (offset <= 0 && isFull && leavesGap(held, page)) {
        held = [];
        startAnew(key);
        setPaging(key, {isLoading: false, ...NOT_ENDED});
      }
      const rows = mergePage(held, page, {isFirst: offset <= 0, isLast: !isFull});
      set({emailList: {...emailList, [key]: rows}});
      if (offset + EMAIL_LIMIT >= rows.length) endReadAt.set(key, Date.now());
    }
    if (counts && (isReplacing || offset <= 0)) {
      const {phase} = get().paging[key] ?? AT_REST;
      setPaging(key, {
        phase: page ? 'read' : phaseAfterFailure(phase),
        ...(isReplacing && {isLoading: false}),
        ...(page && !isFull && {hasMore: false}),
      });
    }
    return {page, isFull, counts};
  }

  return {
    EMAIL_LIMIT,
    getEmailListKey,
    emailList: {},
    paging: {},

    async fetchEmailList(
      offset,
      options,
      account = get().selectedEmailAccount,
      folder = get().selectedEmailFolder,
    ) {
      const place = placeOf(account, folder);
      return place && ((await loadPage(place, offset, offset <= 0 && !options?.refresh)).page ?? []);
    },

    async loadMoreEmails() {
      const place = selectedPlace(get());
      const {isLoading, isLoadingMore, hasMore} = shownPaging(get());
      if (!place || isLoading || isLoadingMore || !hasMore) return true;

      const isCurrent = watchList(place.key);
      const heldCount = () => get().emailList[place.key]?.length ?? 0;
      setPaging(place.key, {isLoadingMore: true, isCutOff: false});
      if (Date.now() - (endReadAt.get(place.key) ?? 0) > RECENT_MS) await takeDeletions(place);
      if (!isCurrent()) return true;
      const offset = heldCount();
      const {page, isFull, counts} = await loadPage(place, offset, false);
      if (!counts) return true;

      // New mail has moved the held rows to this offset, and asking for it again would only bring them again.
      const isStuck = isFull && heldCount() === offset;
      if (isStuck && !(await loadPage(place, 0, false)).counts) return true;
      setPaging(place.key, {isLoadingMore: false, hasMore: !page || isFull, isCutOff: !page});
      return page !== undefined && !isStuck;
    },

    async refreshEmailList() {
      const place = selectedPlace(get());
      if (!place) return;
      setPaging(place.key, {hasMore: true, isCutOff: false});
      await loadPage(place, 0, false);
    },

    async forgetEmail(id) {
      const {emailList} = get();
      const lists = Object.entries(emailList).map(([key, mails]) => [
        key,
        mails.filter(mail => mail.id !== id),
      ]);
      set({emailList: Object.fromEntries(lists)});
      await get().refreshEmailList();
    },

    async openEmail({id, is_seen}) {
      const place = selectedPlace(get());
      const isSameSession = questions.watch();
      set({selectedEmailId: id});
      if (is_seen || !place) return;
      try {
        await markEmailAsRead(id);
      } catch {
        // The dot stays, and the next opening tries again.
        return;
      }
      const {emailList} = get();
      const held = emailList[place.key] ?? [];
      const row = held.findIndex(mail => mail.id === id);
      if (!isSameSession() || row < 0) return;
      // Not left to the reload alone: new mail may have pushed this one out of its page.
      const marked = held.map(mail => (mail.id === id ? {...mail, is_seen: true} : mail));
      set({emailList: {...emailList, [place.key]: marked}});
      await loadPage(place, row - (row % EMAIL_LIMIT), false);
    },
  };
}
