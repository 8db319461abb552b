import {useEffect, useEffectEvent, useRef, useState} from 'react';
import type {TextInputInstance, TextInputKeyPressEvent} from 'react-native';
import {isSendKey} from '@/chat/composer/isSendKey';
import {typedSince} from '@/core/typedSince';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const FOCUS_MS = 100;
/** So long a keyboard may still report the sent text, or the line break of the key that sent it. */
const ECHO_MS = 100;

/** The text of the reply box, and its way to the buyer. */
export function useReply() {
  const sendAliMessage = useNavigationContext(workspace => workspace.sendAliMessage);
  const field = useRef<TextInputInstance>(null);
  const [text, setText] = useState('');
  const [isSending, setIsSending] = useState(false);
  // Known at once: the next key or press may come before anything is drawn.
  const send = useRef({isRunning: false, startedAt: 0, text: ''});
  const focusSoon = () => setTimeout(() => field.current?.focus(), FOCUS_MS);

  useHandedOverText(handedOver => {
    setText(handedOver);
    focusSoon();
  });

  async function handleSendMessage() {
    if (text.trim() === '' || send.current.isRunning) return;
    const hadFocus = field.current?.isFocused();
    send.current = {isRunning: true, startedAt: Date.now(), text};
    setIsSending(true);
    setText('');
    // The store has told of a failure, and the text waits in its bubble for another try.
    await sendAliMessage(text).catch(() => undefined);
    send.current.isRunning = false;
    setIsSending(false);
    // Android takes the keyboard from a field that rests.
    if (hadFocus) focusSoon();
  }

  return {
    field,
    text,
    isSending,
    canSend: text.trim() !== '' && !isSending,
    handleSendMessage: () => void handleSendMessage(),
    handleChangeText(next: string) {
      const {isRunning, startedAt, text: sent} = send.current;
      const mayRepeat = isRunning || Date.now() - startedAt < ECHO_MS;
      setText(mayRepeat ? typedSince(sent, next) : next);
    },
    handleKeyPress(event: TextInputKeyPressEvent) {
      if (!isSendKey(event) || text.trim() === '') return;
      event.preventDefault();
      event.stopPropagation();
      void handleSendMessage();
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
