import {isNativeRuntime} from '@/device/system';

// A mouse's second click is meant for what it points at, unless the mouse stands in for a phone's finger.
const isFinger = (event: MouseEvent) => isNativeRuntime() || (event as PointerEvent).pointerType !== 'mouse';

const CONTROL = '[role], [tabindex], a, button, input, textarea';

/**
 * The second half of a double press counts only for the control that took the first. What that one has brought
 * under the finger, a new page or the screen below a dialog, was not meant.
 */
export function dropStrayPresses(): void {
  let pressed: Element | null = null;
  window.addEventListener(
    'click',
    event => {
      const control = event.target instanceof Element ? event.target.closest(CONTROL) : null;
      if (event.detail < 2) pressed = control;
      else if (control !== pressed && isFinger(event)) {
        event.preventDefault();
        event.stopImmediatePropagation();
      }
    },
    true,
  );
}
