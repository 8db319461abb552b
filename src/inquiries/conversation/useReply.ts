import {useEffect, useEffectEvent, useRef} from 'react';
import type {TextInputInstance, TextInputKeyPressEvent} from 'react-native';
import {isSendKey} from '@/chat/composer/isSendKey';
import {useSentEcho} from '@/chat/composer/useSentEcho';
import {createDrafts} from '@/core/drafts/createDrafts';
import {isMobile} from '@/core/platform';
import {goOnWriting} from '@/device/input/goOnWriting';
import {isTouchScreen} from '@/device/input/touchScreen';
import {useIsInFront} from '@/navigation/useIsInFront';
import {isNothing, readWriting} from '@/state/chat/composerDrafts';
import {NOTHING, NOTHING_WRITTEN, putAlone, whenSent, type Writing} from '@/state/chat/writing';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';

const FOCUS_MS = 100;

/** What is written to each buyer and not sent, by his conversation. */
const replyDrafts = createDrafts('inquiryReply', readWriting);

/** The text of the reply box, and its way to the buyer. */
export function useReply() {
  const sendAliMessage = useNavigationContext(workspace => workspace.sendAliMessage);
  const buyer = useNavigationContext(workspace => workspace.selectedAliInquirer?.ali_inquirer_id) ?? '';
  const field = useRef<TextInputInstance>(null);
  const writing = replyDrafts.useDraft(buyer) ?? NOTHING_WRITTEN;
  const {text} = writing;
  const setWriting = (next: Writing) => replyDrafts.write(buyer, isNothing(next) ? undefined : next);
  const setText = (next: string) => setWriting({...writing, text: next});
  const {noteSent, withoutEcho} = useSentEcho();
  const focusSoon = () => setTimeout(() => goOnWriting(field.current), FOCUS_MS);

  useHandedOverText((handedOver, source) => {
    setWriting(putAlone(writing, {...NOTHING, text: handedOver}, source));
    focusSoon();
  });

  function handleSendMessage() {
    if (text.trim() === '') return;
    noteSent(text);
    setWriting(whenSent(writing));
    // The store tells of a failure, and the text waits in its bubble for another try. The box is free meanwhile.
    sendAliMessage(text).catch(() => undefined);
  }

  return {
    field,
    writing,
    setWriting,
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
