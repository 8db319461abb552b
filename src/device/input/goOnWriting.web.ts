import type {TextInputInstance} from 'react-native';

export function goOnWriting(field: TextInputInstance | null): void {
  const element = field as unknown as HTMLTextAreaElement | null;
  if (!element) return;
  element.focus();
  // A browser leaves the caret before a text that was there when the field was made, and may not scroll to it.
  element.setSelectionRange(element.value.length, element.value.length);
  element.scrollTop = element.scrollHeight;
}
