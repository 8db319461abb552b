const ROLES: ReadonlySet<string | null> = new Set(['checkbox', 'option', 'radio', 'switch', 'tab']);

/** The toolkit leaves Enter on a link to the browser, which knows no link without an address. */
const isPressedBy = (key: string, target: HTMLElement) =>
  key === 'Enter'
    ? target.matches('[role=link]:not([href])')
    : key === ' ' && ROLES.has(target.getAttribute('role'));

/** Lets the space key press boxes, choices and tabs too. The toolkit hears it on buttons alone. */
export function letSpaceKeyPress(): void {
  document.addEventListener(
    'keydown',
    event => {
      const {key, target} = event;
      if (!(target instanceof HTMLElement) || !isPressedBy(key, target)) return;
      // The space key would scroll the page.
      event.preventDefault();
      target.click();
    },
    {capture: true},
  );
}
