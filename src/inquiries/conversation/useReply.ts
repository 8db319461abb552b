import {useEffect, useEffectEvent, useRef} from 'react';
import type {TextInputInstance, TextInputKeyPressEvent} from 'react-native';
import {isSendKey} from '@/chat/composer/isSendKey';
import {useSentEcho} from '@/chat/composer/useSentEcho';
import {createDrafts} from '@/core/drafts/createDrafts';
import {isMobile} from '@/core/platform';
import {goOnWriting} from '@/device/input/goOnWriting';
import {isTouchScreen} from '@/device/input/touchScreen';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {afterSending, exchange, fillIn, nameOfNext, NO_REPLY, readReply, write, type Reply} from './reply';

const FOCUS_MS = 100;

/** What is written to each buyer and not sent, by his conversation. */
const replyDrafts = createDrafts('inquiryReply', readReply);

/** The text of the reply box, and its way to the buyer. */
export function useReply() {
  const sendAliMessage = useNavigationContext(workspace => workspace.sendAliMessage);
  const buyer = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id) ?? '';
  const field = useRef<TextInputInstance>(null);
  const reply = replyDrafts.useDraft(buyer) ?? NO_REPLY;
  const {text} = reply;
  const setReply = (next: Reply) =>
    replyDrafts.write(buyer, next.text === '' && next.earlier.length === 0 ? undefined : next);
  const {noteSent, withoutEcho} = useSentEcho();
  const focusSoon = () => setTimeout(() => goOnWriting(field.current), FOCUS_MS);

  useHandedOverText((handedOver, source) => {
    setReply(fillIn(reply, handedOver, source));
    focusSoon();
  });

  function handleSendMessage() {
    if (text.trim() === '') return;
    noteSent(text);
    setReply(afterSending(reply));
    // The store tells of a failure, and the text waits in its bubble for another try. The box is free meanwhile.
    sendAliMessage(text).catch(() => undefined);
  }

  return {
    field,
    text,
    next: nameOfNext(reply),
    exchange() {
      const exchanged = exchange(reply);
      setReply(exchanged);
      // With the last one goes the line that was pressed, and its focus.
      if (exchanged.earlier.length === 0) focusSoon();
    },
    canSend: text.trim() !== '',
    handleSendMessage,
    handleChangeText: (next: string) => setReply(write(reply, withoutEcho(next))),
    handleKeyPress(event: TextInputKeyPressEvent) {
      // A touch keyboard has no other key for a new line, and a letter to a buyer has several.
      if (isMobile() || isTouchScreen() || !isSendKey(event) || text.trim() === '') return;
      event.preventDefault();
      event.stopPropagation();
      handleSendMessage();
    },
  };
}

/** An answer of the assistant goes to the box that the user sees, and only to that of the buyer it was for. */
function useHandedOverText(take: (text: string, source: string) => void): void {
  const workspace = useWorkspaceStore();
  const isInFront = useIsInFront();
  const waiting = useNavigationContext(({aliTmInputMessage, aliTmInputInquirerId, selectedAliInquirer}) =>
    [undefined, selectedAliInquirer?.ali_inquirer_id].includes(aliTmInputInquirerId) ? aliTmInputMessage : '',
  );
  const setAliTmInputMessage = useNavigationContext(workspace => workspace.setAliTmInputMessage);
  const handOver = useEffectEvent(take);

  useEffect(() => {
    if (!isInFront || !waiting) return;
    handOver(waiting, workspace.getState().aliTmInputSource);
    setAliTmInputMessage('');
  }, [isInFront, setAliTmInputMessage, waiting, workspace]);
}
