import type {ComponentRef} from 'react';
import {TextInput, type View} from 'react-native';

/** How far the rows have to move down for the field that is being written in to show, above the room at the bottom. */
export function shiftToField(
  scroller: ComponentRef<typeof View> | null | undefined,
  spaceBelow: number,
): number {
  const field = TextInput.State.currentlyFocusedInput();
  if (!field || !scroller?.contains(field)) return 0;
  const view = scroller.getBoundingClientRect();
  const {top, bottom} = field.getBoundingClientRect();
  const lowest = view.bottom - spaceBelow;
  return top < view.top || bottom > lowest ? lowest - bottom : 0;
}
