import {useCallback, useEffect, useRef, useState} from 'react';
import {useAuthContext} from '@/core/session/AuthProvider';
import {typedSince} from '@/core/typedSince';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const ECHO_MS = 100;

type Draft = {text: string; chatInput: string; userId: string | undefined};

// The composer goes away while messages are being picked; what was written waits here for the next one.
let leftDraft: Draft | undefined;

const fields = new Set<(text: string) => void>();

/**
 * Puts a text into the composer in place of what stands there. The shared text alone would not: when it is set to
 * what it was, nothing follows, though the user has changed the field since.
 */
export function useWriteComposerText(): (text: string) => void {
  const setChatInput = useNavigationContext(workspace => workspace.setChatInput);
  return useCallback(
    text => {
      setChatInput(text);
      leftDraft = undefined;
      fields.forEach(write => write(text));
    },
    [setChatInput],
  );
}

/** The text of the next question. It follows the shared text that other screens set, and not the other way. */
export function useComposerText() {
  const chatInput = useNavigationContext(workspace => workspace.chatInput);
  const userId = useAuthContext(auth => auth.authData?.userId);
  const [text, setText] = useState(() =>
    leftDraft?.chatInput === chatInput && leftDraft.userId === userId ? leftDraft.text : chatInput,
  );

  const followed = useRef(chatInput);
  useEffect(() => {
    if (followed.current === chatInput) return;
    followed.current = chatInput;
    setText(chatInput);
  }, [chatInput]);

  const draft = useRef<Draft>(undefined);
  useEffect(() => {
    draft.current = {text, chatInput, userId};
  }, [chatInput, text, userId]);
  useEffect(() => {
    leftDraft = undefined;
    fields.add(setText);
    return () => {
      fields.delete(setText);
      leftDraft = draft.current;
    };
  }, []);

  // A keyboard may still report the sent text, with the line break of the key that sent it where the caret stood.
  const sentText = useRef<string>(undefined);
  const changeText = useCallback((next: string) => {
    setText(sentText.current === undefined ? next : typedSince(sentText.current, next));
  }, []);

  /** The question is on its way: the field is free for the next one. */
  const clearText = useCallback(() => {
    sentText.current = text;
    setText('');
    setTimeout(() => {
      sentText.current = undefined;
    }, ECHO_MS);
  }, [text]);

  return {text, setText, changeText, clearText};
}
