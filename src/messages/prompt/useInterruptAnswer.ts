import {isSameId} from '@/core/ids';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useToast} from '@/core/toast';
import {useChatContext} from '@/state/chat/ChatContext';
import type {ChatMessage, InterruptOption, InterruptPayload, InterruptResumeValue} from '@/state/chat/types';
import {useCreditStore} from '@/state/credits/CreditContext';
import {findPointsRefusal} from '@/state/credits/refusal';
import {useContactsPolicy} from '@/state/workspace/chats/useContactsPolicy';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {findRefusal} from './refusal';

export interface InterruptPlace {
  /** Place of the question in the message's `interrupts`. */
  index: number;
  message_id: number;
  chat_id: number;
  payload: InterruptPayload;
  /** Changes the chat's message list. */
  setMessages: (update: (messages: ChatMessage[]) => ChatMessage[]) => void;
}

/** Marks the question as answered; the answer that holds it is being worked on again. */
const withAnswer =
  ({index, message_id}: InterruptPlace, resume_value: InterruptResumeValue) =>
  (messages: ChatMessage[]): ChatMessage[] =>
    messages.map(message =>
      isSameId(message.id, message_id)
        ? {
            ...message,
            thinking: true,
            interrupts: message.interrupts?.map((entry, position) =>
              entry && position === index ? {...entry, resume_value} : entry,
            ),
          }
        : message,
    );

/** Sends the user's answer: the chat's stream begins anew with it, and the assistant goes on. */
export function useInterruptAnswer(
  place: InterruptPlace,
  onAnswered: (answer: InterruptResumeValue) => void,
) {
  const {payload, chat_id, message_id, setMessages} = place;
  const {showError} = useToast();
  const session = useAuthContext(auth => auth.authData);
  const credits = useCreditStore();
  const startSSEStream = useChatContext(chat => chat.startSSEStream);
  const keepPolicy = useContactsPolicy();
  const [isAnswering, runAnswer] = useOneAtATime();

  async function findRefusalFor(option: InterruptOption | null): Promise<string | null> {
    const judge = () => findPointsRefusal(option?.credit, credits.getState());
    // Points may have been bought elsewhere, or the limit raised, since the balance was read.
    if (judge()) await credits.getState().refreshCredit();
    return judge() ?? findRefusal(payload);
  }

  const answer = async (
    option: InterruptOption | null,
    type: InterruptResumeValue['type'],
    rememberToday: boolean,
  ) => {
    const refusal = await findRefusalFor(option);
    if (refusal) return showError(refusal);

    const isAboutContacts = payload.approval_scope === 'hunter_contacts_batch';
    // What was typed says neither yes nor no to all the look-ups of the day.
    const isKept = rememberToday && !(isAboutContacts && type === 'text_input');
    if (isAboutContacts && isKept) {
      // The choice "go on" has the value 0.
      const policy = option && Number(option.value) === 0 ? 'approve' : 'reject';
      if (!(await keepPolicy(chat_id, policy))) return showError('保存自动审批偏好失败，请重试');
    }

    const resumeValue: InterruptResumeValue = {
      type,
      value: option?.value ?? null,
      approval_id: payload.approval_id ?? null,
      remember_today: isKept,
      resume_at: new Date().toISOString(),
    };
    onAnswered(resumeValue);
    setMessages(withAnswer(place, resumeValue));
    startSSEStream({
      chatId: chat_id,
      message: resumeValue.value === null ? undefined : String(resumeValue.value),
      accessToken: session?.accessToken ?? '',
      userId: session?.userId ?? '',
      isResume: false,
      waitingMessageId: null,
      files: [],
      resume_value: resumeValue,
      message_id,
    });
  };

  const handleResume = (...choice: Parameters<typeof answer>) =>
    runAnswer(async () => {
      try {
        await answer(...choice);
      } catch (error) {
        console.error('Failed to answer the question of message', message_id, error);
        showError('选择失败，请重试');
      }
    });
  return {handleResume, isAnswering};
}
