import {
  activateInvitationReward,
  deleteNotifyMessage,
  getNotifyMessages,
  getPersonalInvitationCode,
  type NotifyMessage,
  type PersonalInvitationCode,
} from '@/api/credits';
import {RequestError} from '@/api/results';
import {settled} from '@/api/settled';
import type {LoadPhase} from '@/core/loadPhase';
import {thrownRefusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {tellMoment} from '@/state/freshness/freshness';
import type {CreditAccess} from './creditAccess';

interface RewardData {
  codePhase: LoadPhase;
  personalInvitationCode: PersonalInvitationCode | null;
  /** Rewards that the user has not been told of yet. */
  notifyMessages: NotifyMessage[];
  /** Null until they are read. */
  questionnaireRecords: unknown[] | null;
}

export interface RewardMembers extends RewardData {
  refreshPersonalInvitationCode(): Promise<void>;
  /** Redeems another user's code. Fails with the reason; gives null when nobody is signed in. */
  activateInvitationCodeReward(body: {code: string}): Promise<unknown>;
  /**
   * The same, and tells the user how it went. True when the code is redeemed, or his own; false when it is refused;
   * nothing when it went unanswered and may be good yet. With `isRetry` that is not told again.
   */
  redeemInvitationCode(code: string, isRetry: boolean): Promise<boolean | undefined>;
  addNotifyMessage(message: NotifyMessage): void;
  refreshNotifyMessages(): Promise<void>;
  /** Deletes a notice for good; tells whether it is gone. */
  readNotifyMessage(id: number): Promise<boolean>;
  /** The same for many; tells whether all are gone. */
  readNotifyMessages(ids: readonly number[]): Promise<boolean>;
  removeNotifyMessage(id: number): void;
  clearNotifyMessages(): void;
}

const DELETIONS_AT_ONCE = 4;
const REFUSED = '邀请码兑换失败';

export const emptyRewards = (): RewardData => ({
  codePhase: 'unread',
  personalInvitationCode: null,
  notifyMessages: [],
  questionnaireRecords: null,
});

/** The points that are given away: for invitations and a questionnaire, and the notices that tell of them. */
export function createRewardMembers({get, set, session, questions, ask}: CreditAccess): RewardMembers {
  /** By user and code. */
  const redemptions = new Map<string, Promise<boolean | undefined>>();

  async function redeem(code: string, isRetry: boolean): Promise<boolean | undefined> {
    // Whoever tries the link that he is about to send would hear that it is not good.
    if (code.toUpperCase() === get().personalInvitationCode?.code.toUpperCase()) {
      showToast('这是您自己的邀请码，请分享给好友使用', 'info');
      return true;
    }
    try {
      if (!(await get().activateInvitationCodeReward({code}))) throw new Error(REFUSED);
    } catch (failure) {
      console.warn('[invitation] The code was not redeemed:', failure);
      const isOpen = failure instanceof RequestError && failure.noAnswer;
      if (!isOpen || !isRetry) showToast(thrownRefusalText(failure, REFUSED), 'error');
      return isOpen ? undefined : false;
    }
    await get().refreshCredit();
    showToast('邀请码兑换成功', 'success');
    await get().refreshNotifyMessages();
    return true;
  }

  return {
    ...emptyRewards(),

    async refreshPersonalInvitationCode() {
      if (!session()) return set({personalInvitationCode: null});
      const personalInvitationCode = await ask('code', getPersonalInvitationCode);
      if (personalInvitationCode) set({personalInvitationCode, codePhase: 'read'});
    },

    async activateInvitationCodeReward(body) {
      const asker = session();
      if (!asker) return null;
      const {data, error, noAnswer} = await settled(activateInvitationReward(body, asker), async () => {
        const {data: code} = await getPersonalInvitationCode(asker);
        return code?.is_bound_invitation_code;
      });
      if (!data) throw new RequestError(error ?? REFUSED, 0, noAnswer);
      await get().refreshPersonalInvitationCode();
      return data;
    },

    redeemInvitationCode(code, isRetry) {
      const key = `${session()?.userId} ${code}`;
      // A window that changes its layout meanwhile reads the invitation link anew.
      const running = redemptions.get(key) ?? redeem(code, isRetry).finally(() => redemptions.delete(key));
      redemptions.set(key, running);
      return running;
    },

    addNotifyMessage(message) {
      const held = get().notifyMessages;
      const isKnown = held.some(({id}) => id === message.id);
      set({
        notifyMessages: isKnown
          ? held.map(other => (other.id === message.id ? message : other))
          : [message, ...held],
      });
    },

    async refreshNotifyMessages() {
      if (!session()) return set({notifyMessages: []});
      const news = await ask('notices', getNotifyMessages);
      if (!news) return;
      const held = new Set(get().notifyMessages.map(({id}) => id));
      const notifyMessages = news.notify_messages ?? [];
      set({notifyMessages, questionnaireRecords: news.questionnaire_records ?? []});
      if (notifyMessages.some(({id}) => !held.has(id))) tellMoment('rewardNoticed');
    },

    readNotifyMessage: id => get().readNotifyMessages([id]),

    async readNotifyMessages(ids) {
      const asker = session();
      if (!asker) return false;
      const isWanted = questions.watch();
      const waiting = [...ids];
      const gone = new Set<number>();
      async function deleteInTurn() {
        for (let id = waiting.pop(); id !== undefined; id = waiting.pop()) {
          if ((await deleteNotifyMessage(id, asker)).success) gone.add(id);
        }
      }
      await Promise.all(Array.from({length: DELETIONS_AT_ONCE}, deleteInTurn));
      if (!isWanted()) return false;
      // All in one step: one by one, their sum on the screen would count down.
      set({notifyMessages: get().notifyMessages.filter(({id}) => !gone.has(id))});
      if (gone.size === ids.length) return true;
      // One whose answer was lost, or that was read on another device, is gone all the same.
      await get().refreshNotifyMessages();
      return !get().notifyMessages.some(({id}) => ids.includes(id));
    },

    removeNotifyMessage: id => set({notifyMessages: get().notifyMessages.filter(other => other.id !== id)}),
    clearNotifyMessages: () => set({notifyMessages: []}),
  };
}
