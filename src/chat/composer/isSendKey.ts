import type {TextInputKeyPressEvent} from 'react-native';

/** A browser tells more of a key than the phone does. */
type Key = {key: string; shiftKey?: boolean; keyCode?: number; isComposing?: boolean};

export function isSendKey(event: TextInputKeyPressEvent): boolean {
  const {key, shiftKey, keyCode, isComposing} = event.nativeEvent as Key;
  // While an input method composes, Enter takes over its suggestion.
  return key === 'Enter' && !shiftKey && !isComposing && keyCode !== 229;
}
