const CONTROL = '[role], [tabindex], a, button, input, textarea';
const BUTTON = 'a, button, [role=button], [role=tab], [role^=menuitem], [role=checkbox], [role=option]';
const STATES = ['aria-label', 'aria-expanded', 'aria-checked', 'aria-pressed', 'aria-selected'];

// Some browsers count a finger's presses, some do not. As long as for a mouse.
const DOUBLE_TAP_MS = 500;
const DOUBLE_PRESS_REACH = 30;

// A little less than a long press takes.
const REST_MS = 400;

interface Press {
  control: Element | null;
  meaning: string;
  time: number;
  x: number;
  y: number;
}

/** What a press on it does, as far as the user can tell. A field's text is no part of that. */
const meaningOf = (control: Element | null): string =>
  control && !control.matches('input, textarea')
    ? [...STATES.map(name => control.getAttribute(name)), control.textContent].join('\n')
    : '';

function isSecondHalf(event: MouseEvent, first: Press, touch: PointerEvent | undefined): boolean {
  // Some engines count presses together that lie far apart.
  if (Math.hypot(event.clientX - first.x, event.clientY - first.y) > DOUBLE_PRESS_REACH) return false;
  if (event.detail >= 2) return true;
  // Older Safaris do not say of a click itself what it was made with.
  return touch?.pointerType === 'touch' && event.timeStamp - first.time < DOUBLE_TAP_MS;
}

/**
 * A finger that rests until a menu opens under it is then lifted over an entry, which is no press on that. Only
 * after a rest: a quick tap may begin just beside a small button, and some browsers rightly give it to the button.
 */
const beganElsewhere = ({target, pointerType, timeStamp}: PointerEvent, touch: PointerEvent | undefined) =>
  pointerType === 'touch' &&
  touch?.target instanceof Element &&
  timeStamp - touch.timeStamp > REST_MS &&
  touch.target.isConnected &&
  !(target as Element).contains(touch.target);

/**
 * The second half of a double press counts only for the control that took the first, and only as long as that does
 * what it did. What the first half has brought under the pointer, a new page, the screen below a dialog or another
 * button in the same place, was not meant.
 */
export function dropStrayPresses(): void {
  let first: Press = {control: null, meaning: '', time: -Infinity, x: 0, y: 0};
  let touch: PointerEvent | undefined;
  window.addEventListener('pointerdown', event => (touch = event), true);
  window.addEventListener(
    'click',
    event => {
      if (beganElsewhere(event as PointerEvent, touch)) return event.stopImmediatePropagation();
      const control = event.target instanceof Element ? event.target.closest(CONTROL) : null;
      const meaning = meaningOf(control);
      if (!isSecondHalf(event, first, touch)) {
        first = {control, meaning, time: event.timeStamp, x: event.clientX, y: event.clientY};
      } else if (control !== first.control || meaning !== first.meaning) {
        event.preventDefault();
        event.stopImmediatePropagation();
      }
    },
    true,
  );
  // The second half would mark a word on the button, or on whatever has come in its place.
  window.addEventListener(
    'mousedown',
    event => {
      const isInField = event.target instanceof Element && event.target.matches('input, textarea');
      if (event.detail >= 2 && !isInField && first.control?.matches(BUTTON)) event.preventDefault();
    },
    true,
  );
  // A drag marks a button's text in Safari, and the toolkit then lets go of what is dragged.
  window.addEventListener('selectstart', event => {
    const element = event.target instanceof Element ? event.target : (event.target as Node).parentElement;
    if (element && getComputedStyle(element).webkitUserSelect === 'none') event.preventDefault();
  });
}
