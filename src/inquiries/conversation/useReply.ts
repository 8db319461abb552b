import {useEffect, useEffectEvent, useRef} from 'react';
import type {TextInputInstance, TextInputKeyPressEvent} from 'react-native';
import {isSendKey} from '@/chat/composer/isSendKey';
import {useSentEcho} from '@/chat/composer/useSentEcho';
import {createDrafts} from '@/core/drafts/createDrafts';
import {isMobile} from '@/core/platform';
import {aText} from '@/core/readers';
import {goOnWriting} from '@/device/input/goOnWriting';
import {isTouchScreen} from '@/device/input/touchScreen';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const FOCUS_MS = 100;

/** What is written to each buyer and not sent, by his conversation. */
const replyDrafts = createDrafts('inquiryReply', aText);

/** The text of the reply box, and its way to the buyer. */
export function useReply() {
  const sendAliMessage = useNavigationContext(workspace => workspace.sendAliMessage);
  const buyer = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id) ?? '';
  const field = useRef<TextInputInstance>(null);
  const text = replyDrafts.useDraft(buyer) ?? '';
  const setText = (next: string) => replyDrafts.write(buyer, next || undefined);
  const {noteSent, withoutEcho} = useSentEcho();
  const focusSoon = () => setTimeout(() => goOnWriting(field.current), FOCUS_MS);

  useHandedOverText(handedOver => {
    // What stands there already is the user's own.
    if (!text.includes(handedOver)) setText(text.trim() ? `${text}\n${handedOver}` : handedOver);
    focusSoon();
  });

  function handleSendMessage() {
    if (text.trim() === '') return;
    noteSent(text);
    setText('');
    // The store tells of a failure, and the text waits in its bubble for another try. The box is free meanwhile.
    sendAliMessage(text).catch(() => undefined);
  }

  return {
    field,
    text,
    canSend: text.trim() !== '',
    handleSendMessage,
    handleChangeText: (next: string) => setText(withoutEcho(next)),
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
function useHandedOverText(take: (text: string) => void): void {
  const isInFront = useIsInFront();
  const waiting = useNavigationContext(({aliTmInputMessage, aliTmInputInquirerId, selectedAliInquirer}) =>
    [undefined, selectedAliInquirer?.ali_inquirer_id].includes(aliTmInputInquirerId) ? aliTmInputMessage : '',
  );
  const setAliTmInputMessage = useNavigationContext(workspace => workspace.setAliTmInputMessage);
  const handOver = useEffectEvent(take);

  useEffect(() => {
    if (!isInFront || !waiting) return;
    handOver(waiting);
    setAliTmInputMessage('');
  }, [isInFront, setAliTmInputMessage, waiting]);
}
