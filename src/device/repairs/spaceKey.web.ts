const ROLES: ReadonlySet<string | null> = new Set(['checkbox', 'radio', 'switch', 'tab']);

/** Lets the space key press boxes, choices and tabs too. The toolkit hears it on buttons alone. */
export function letSpaceKeyPress(): void {
  document.addEventListener('keydown', event => {
    const {key, target} = event;
    if (key !== ' ' || !(target instanceof HTMLElement) || !ROLES.has(target.getAttribute('role'))) return;
    // The page would scroll.
    event.preventDefault();
    target.click();
  });
}
