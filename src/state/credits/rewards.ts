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

export const emptyRewards = (): RewardData => ({
  codePhase: 'unread',
  personalInvitationCode: null,
  notifyMessages: [],
  questionnaireRecords: null,
});

/** The points that are given away: for invitations and a questionnaire, and the notices that tell of them. */
export function createRewardMembers({get, set, session, questions, ask}: CreditAccess): RewardMembers {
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
      if (!data) throw new RequestError(error ?? '邀请码兑换失败', 0, noAnswer);
      await get().refreshPersonalInvitationCode();
      return data;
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
