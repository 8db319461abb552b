const STEPS: Readonly<Record<string, number | undefined>> = {ArrowDown: 1, ArrowUp: -1};
const CHOICES = ':is([role=menuitem], [role=option], [role=radio]):not([aria-disabled=true])';
const FIELDS = 'input, textarea, select, [contenteditable]';

/** Lets the arrows go from choice to choice in an open menu or list, which the toolkit leaves to Tab. */
export function letArrowsChoose(): void {
  document.addEventListener('keydown', event => {
    const {key, target, defaultPrevented, altKey, ctrlKey, metaKey, shiftKey} = event;
    const step = STEPS[key];
    if (!step || defaultPrevented || altKey || ctrlKey || metaKey || shiftKey) return;
    if (!(target instanceof Element) || target.matches(FIELDS)) return;
    // A menu that has just opened has the focus itself.
    const holder = target.closest('[role=menu], [role=listbox], [role=radiogroup], [aria-modal=true]');
    const choices = [...(holder?.querySelectorAll<HTMLElement>(CHOICES) ?? [])];
    if (choices.length === 0) return;
    event.preventDefault();
    const at = choices.indexOf(target as HTMLElement);
    const next = at === -1 && step < 0 ? -1 : at + step;
    choices.at(next % choices.length)?.focus();
  });
}
