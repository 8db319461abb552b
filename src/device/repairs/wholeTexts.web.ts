/** What the browser's own tip should say about the element under the pointer. */
function tipOf(element: HTMLElement): [HTMLElement, string] | undefined {
  for (let box: HTMLElement | null = element; box?.matches('span, a, [dir]'); box = box.parentElement) {
    const {textOverflow, webkitLineClamp} = getComputedStyle(box);
    const isCut =
      webkitLineClamp === 'none'
        ? textOverflow === 'ellipsis' && box.scrollWidth > box.clientWidth
        : box.scrollHeight > box.clientHeight + 1;
    if (isCut) return [box, box.textContent ?? ''];
  }
  const button = element.closest<HTMLElement>(':is(button, [role="button"])[aria-label]');
  return button && !button.textContent ? [button, button.getAttribute('aria-label') ?? ''] : undefined;
}

/**
 * Wherever the pointer rests, a text that is cut shows in full and a button without a word shows its name.
 * Worked out only then, so the rows of a list pay nothing for it.
 */
export function showWholeTextsOnHover(): void {
  let titled: HTMLElement | undefined;
  document.addEventListener('pointerover', ({target, pointerType}) => {
    if (pointerType !== 'mouse' || !(target instanceof Element)) return;
    titled?.removeAttribute('title');
    titled = undefined;
    const element = target instanceof HTMLElement ? target : target.closest('svg')?.parentElement;
    const [box, text] = (element && tipOf(element)) ?? [];
    if (!box || !text || box.title) return;
    box.title = text;
    titled = box;
  });
}
