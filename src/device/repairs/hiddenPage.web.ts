import {useEffect} from 'react';
import type {ViewStyle} from 'react-native';
import {addStyleRules} from '../views/addStyleRules.web';

// Before Safari 15.5, Firefox 112 and Chrome 102 the attribute does nothing.
if (!('inert' in HTMLElement.prototype)) addStyleRules('[inert] { visibility: hidden; }');

// A page that brings one of its elements into view scrolls every box around its frame, the app's too.
// "hidden" still lets a box be scrolled; this value, which the toolkit's types do not know, does not.
export const hiddenPageClip = {overflow: 'clip'} as unknown as ViewStyle;

/** An inert frame can still take the focus by script, out of the field that the user is typing in. */
function giveFocusBack({target}: FocusEvent) {
  setTimeout(() => {
    const isTaken = document.activeElement?.closest('[inert]');
    if (isTaken && target instanceof HTMLElement) target.focus({preventScroll: true});
  });
}

export function useOutOfReach(isHidden: boolean): object {
  useEffect(() => {
    if (!isHidden) return;
    document.addEventListener('focusout', giveFocusBack);
    return () => document.removeEventListener('focusout', giveFocusBack);
  }, [isHidden]);
  return {inert: isHidden};
}
