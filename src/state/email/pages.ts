import {
  getEmailMessageDetailNew,
  getEmailMessagesNew,
  markEmailAsRead,
  type EmailAccount,
  type EmailFolder,
  type EmailMessage,
} from '@/api/email';
import {isMissing, RequestError} from '@/api/results';
import {failureText, thrownRefusalText} from '@/core/request/failureText';
import type {PageAnswer} from '../lists/listPages';
import {createListReader, type ListReader} from '../lists/listReader';
import type {EmailAccess, EmailState, PageMembers, Paging} from './types';

const EMAIL_LIMIT = 15;
const AT_REST: Paging = {phase: 'unread', isLoading: false, hasMore: false, further: undefined};

interface Place {
  account: EmailAccount;
  folder: EmailFolder;
  key: string;
}

export const uidOf = ({uid}: EmailMessage) => String(uid);

const getEmailListKey = (account: EmailAccount, folder: EmailFolder) => `${account.id}-${folder.name}`;

const placeOf = (account: EmailAccount | null, folder: EmailFolder | null): Place | undefined =>
  account && folder ? {account, folder, key: getEmailListKey(account, folder)} : undefined;

const selectedPlace = (state: EmailState) => placeOf(state.selectedEmailAccount, state.selectedEmailFolder);

/** Selectors for the selected folder. */
export const shownListKey = (state: EmailState) => selectedPlace(state)?.key ?? '';
export const shownPaging = (state: EmailState) => state.paging[shownListKey(state)] ?? AT_REST;
export function shownRefusal({refusals, selectedEmailAccount}: EmailState): string {
  const {mails, folders} = (selectedEmailAccount && refusals[selectedEmailAccount.id]) ?? {};
  return mails || folders || '';
}

/** Why a question was refused, in the server's words. Nothing where nobody answered. */
export const refusalOf = (failure: unknown): string =>
  failure instanceof RequestError && failure.noAnswer ? '' : thrownRefusalText(failure, '');

export function pageMembers({get, set, askMailbox, questions}: EmailAccess): PageMembers {
  /** By list key, for one session. */
  let lists = new Map<string, ListReader<EmailMessage>>();
  let isSameSession = questions.watch();

  function setPaging(key: string, change: Partial<Paging>): void {
    const {paging} = get();
    set({paging: {...paging, [key]: {...(paging[key] ?? AT_REST), ...change}}});
  }

  async function readPage({account, folder}: Place, page: number): Promise<PageAnswer<EmailMessage>> {
    // With the last mail of the page before, which is gone from there when others were deleted.
    const offset = (page - 1) * (EMAIL_LIMIT - 1);
    const query = {account_id: account.id, folder: folder.name, offset, limit: EMAIL_LIMIT, flags: true};
    try {
      const {data: items = [], sentCount: sent = 0} =
        (await askMailbox(account.id, 'mails', getEmailMessagesNew(query))) ?? {};
      return {data: {items, sent, hasMore: sent >= EMAIL_LIMIT}};
    } catch (failure) {
      console.error('Failed to fetch email list:', failure);
      return {error: failureText(failure), noAnswer: failure instanceof RequestError && failure.noAnswer};
    }
  }

  function listAt(place: Place): ListReader<EmailMessage> {
    if (!isSameSession()) {
      lists = new Map();
      isSameSession = questions.watch();
    }
    const {key} = place;
    const known = lists.get(key);
    if (known) return known;
    const isWanted = isSameSession;
    const list = createListReader<EmailMessage>({
      failure: 'Failed to fetch email list:',
      question: () => (isWanted() ? {userId: '', filter: key} : undefined),
      readPage: page => readPage(place, page),
      keyOf: uidOf,
      get: () => ({...AT_REST, ...get().paging[key], rows: get().emailList[key] ?? []}),
      set({rows, phase, hasMore = false, further}) {
        const {emailList} = get();
        if (rows !== emailList[key]) set({emailList: {...emailList, [key]: rows}});
        setPaging(key, {phase, hasMore, further});
      },
      isStepwise: true,
      setLoading: isLoading => isWanted() && setPaging(key, {isLoading}),
    });
    lists.set(key, list);
    return list;
  }

  const shownList = () => {
    const place = selectedPlace(get());
    return place && listAt(place);
  };

  function changeAll(change: (mails: EmailMessage[]) => EmailMessage[]): void {
    for (const list of lists.values()) list.change(change);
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
      if (!place) return undefined;
      const held = () => get().emailList[place.key] ?? [];
      const isFurther = offset > 0 && offset >= held().length;
      await (isFurther ? listAt(place).readFurther() : listAt(place).load(options?.refresh));
      return held();
    },

    loadMoreEmails: async () => !shownPaging(get()).hasMore || (await shownList()!.readFurther()),
    refreshEmailList: async () => shownList()?.load(true, {goodForMs: 0}),
    lookForEmails: goodForMs => shownList()?.refresh({at: Date.now() - goodForMs}),

    async forgetEmail(id) {
      changeAll(mails => mails.filter(mail => mail.id !== id));
      await shownList()?.load(true);
    },

    async readEmail(id) {
      try {
        return await getEmailMessageDetailNew(id, {include_body: true});
      } catch (failure) {
        if (isMissing(failure)) void get().forgetEmail(id);
        // One mail may be damaged, or the whole mailbox closed: its list tells which.
        else if (refusalOf(failure)) void shownList()?.load(true);
        throw failure;
      }
    },

    async noteEmailSeen(id) {
      const held = Object.values(get().emailList).flat();
      if (held.find(mail => mail.id === id)?.is_seen) return;
      try {
        await markEmailAsRead(id);
      } catch {
        // The dot stays, and the next opening tries again.
        return;
      }
      changeAll(mails => mails.map(mail => (mail.id === id ? {...mail, is_seen: true} : mail)));
      await shownList()?.load(true);
    },
  };
}
