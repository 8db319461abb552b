import {createLane} from '@/onetalk/calls/lane';
import {onOneTalkEvent} from '@/onetalk/eventHub';
import {subscribeOneTalkLoginState} from '@/onetalk/loginState';
import {provideHandOver} from '@/state/chat/handOver';
import type {StoreAccess} from '../storeAccess';
import {createBuyerDataMembers} from './buyerData';
import {createHandOver} from './createHandOver';
import {findListed} from './findListed';
import {createInquirerListMembers, emptyInquirerList} from './inquirerList';
import {endSending, followReplies} from './keptReplies';
import {createMessageLoads} from './messageLoads';
import {createOpeningMembers} from './opening';
import type {InquiryProgress} from './progress';
import {createReplyMembers, emptyReplyText} from './replies';
import type {InquiryMembers} from './types';
import {createPullHistory} from './wholeHistory';

interface Inquiries {
  members: InquiryMembers;
  /** Follows the seller's sign-in until the returned function is called. */
  listen(): () => void;
  forgetUser(): void;
}

/** The workspace's copy of the seller's inbox. */
export function createInquiries(access: StoreAccess): Inquiries {
  const progress: InquiryProgress = {
    seller: 0,
    opening: 0,
    handedOn: new Map(),
    stored: new Map(),
    storedUpTo: new Map(),
    brokenOff: new Map(),
    pictures: new Map(),
    uploads: createLane(),
    storedFacts: new Map(),
  };
  const loads = createMessageLoads(access, progress);
  const pullHistory = createPullHistory(access, progress, loads);
  const {take, redraw, ...listMembers} = createInquirerListMembers(access, progress);
  let sellerId: string | undefined;

  function leaveInbox() {
    progress.seller += 1;
    progress.followed = undefined;
    progress.handedOn.clear();
    progress.stored.clear();
    progress.storedUpTo.clear();
    progress.brokenOff.clear();
    progress.pictures.clear();
    if (progress.sender) endSending(progress.sender);
    // The next user's account has yet to hear of them, be it the same inbox.
    progress.storedFacts.clear();
    sellerId = undefined;
    access.get().closeAliInquirer();
    access.set(emptyInquirerList());
  }

  function hearLogout() {
    console.log('[NavigationContext] Logout event received, clearing AliTM data');
    leaveInbox();
  }

  function hearMark({cid, unreadCount}: {cid: string; unreadCount: number}) {
    const row = findListed(access.get().aliInquirers, cid)?.sessionMeta;
    if (!row) return;
    loads.findInRow(row);
    redraw({...row, unreadCount});
  }

  return {
    members: {
      ...listMembers,
      ...createOpeningMembers(access, progress, loads),
      ...loads.members,
      ...createBuyerDataMembers(access, progress, loads, pullHistory),
      ...createReplyMembers(access, progress, loads),
    },

    listen() {
      const stops = [
        onOneTalkEvent('OvraLogout', hearLogout),
        onOneTalkEvent('OneTalkLogout', hearLogout),
        // Somebody else can sign in inside the page, without any sign-out that the app hears of.
        subscribeOneTalkLoginState(({isLoggedIn, id}) => {
          if (!id) return;
          if (sellerId && sellerId !== id) leaveInbox();
          sellerId = id;
          if (isLoggedIn) loads.resume();
        }),
        onOneTalkEvent('SESSION_LIST_CHANGED', rows => rows.forEach(loads.findInRow)),
        onOneTalkEvent('SESSION_LIST_CHANGED', take),
        onOneTalkEvent('MARK_CHANGED', hearMark),
        onOneTalkEvent('CONVERSATION_CHANGED', loads.take),
        onOneTalkEvent('OneTalkPageLoaded', loads.reopen),
        followReplies(sender => sender === progress.sender, loads.showReplies),
        provideHandOver(createHandOver(access, progress, loads, pullHistory)),
      ];
      return () => stops.forEach(stop => stop());
    },

    forgetUser() {
      leaveInbox();
      access.set(emptyReplyText());
    },
  };
}
