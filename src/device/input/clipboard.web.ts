/** Copies as a user would from the page's menu: without HTTPS, pages have no clipboard of their own. */
export async function copyOnDevice(text: string, html?: string): Promise<boolean> {
  let isFilled = false;
  // The event needs no selected text, so the focus stays where it is.
  const fill = (event: ClipboardEvent) => {
    event.clipboardData?.setData('text/plain', text);
    if (html) event.clipboardData?.setData('text/html', html);
    event.preventDefault();
    isFilled = true;
  };
  document.addEventListener('copy', fill, true);
  const isCopied = document.execCommand('copy');
  document.removeEventListener('copy', fill, true);
  return isCopied && isFilled;
}

export function offerToCopy(reason: string, text: string): boolean {
  try {
    prompt(reason, text);
    return true;
  } catch {
    // A desktop shell has `prompt`, but it throws instead of showing a box.
    return false;
  }
}
