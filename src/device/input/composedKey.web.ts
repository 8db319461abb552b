/**
 * The Escape key also leaves an input method's list of suggestions. That ends the composing, so only the press still
 * tells of it, and not the release, at which layers close.
 */
let isComposed = false;
window.addEventListener(
  'keydown',
  // Safari ends the composing before the press. This key code stays in every browser.
  ({isComposing, keyCode}) => (isComposed = isComposing || keyCode === 229),
  true,
);

/** Whether a released key was meant for the input method. The back button sends a release of its own, without a press. */
export const wasForInputMethod = ({isComposing, isTrusted}: KeyboardEvent): boolean =>
  isComposing || (isTrusted && isComposed);
