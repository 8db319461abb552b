import type {TextInputInstance} from 'react-native';

const nameOf = (field: Element) => field.getAttribute('aria-label') ?? field.getAttribute('placeholder');

/**
 * Another width of the window draws the fields anew. Called before, this lets whoever is writing go on in the new one.
 */
export function keepWriting(): void {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement)) return;
  const {selectionStart, selectionEnd} = field;
  setTimeout(() => {
    if (field.isConnected) return;
    for (const next of document.querySelectorAll<typeof field>('input, textarea')) {
      if (nameOf(next) !== nameOf(field)) continue;
      // A field under another layer does not take the focus.
      next.focus();
      if (document.activeElement === next) return next.setSelectionRange(selectionStart, selectionEnd);
    }
  });
}

export function goOnWriting(field: TextInputInstance | null): void {
  const element = field as unknown as HTMLTextAreaElement | null;
  if (!element) return;
  element.focus();
  // A browser leaves the caret before a text that was there when the field was made, and may not scroll to it.
  element.setSelectionRange(element.value.length, element.value.length);
  element.scrollTop = element.scrollHeight;
}
