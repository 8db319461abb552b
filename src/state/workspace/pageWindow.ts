const hasPage = () => typeof window !== 'undefined' && typeof document !== 'undefined';

const CREDIT_PAGE = 'credit-modal';

/** Whether the page's address asks for the points dialog on a page that does not show it already. */
export function getCreditModalShouldOpenFromWindow(): boolean {
  if (!hasPage()) return false;
  const {search, hash, pathname} = window.location;
  const [route = '', ...query] = hash.replace(/^#/, '').split('?');
  const asked = new URLSearchParams(search).get('modal') ?? new URLSearchParams(query.join('?')).get('modal');
  return asked === 'credit' && !pathname.includes(CREDIT_PAGE) && !route.includes(CREDIT_PAGE);
}

function copyWithSelection(text: string): boolean {
  const field = document.createElement('textarea');
  field.value = text;
  field.readOnly = true;
  // 16 px keeps a phone's browser from zooming in on the field.
  Object.assign(field.style, {position: 'fixed', left: '-9999px', fontSize: '16px', opacity: '0'});
  document.body.appendChild(field);
  try {
    field.select();
    field.setSelectionRange(0, text.length);
    return document.execCommand('copy');
  } finally {
    field.remove();
  }
}

/** Copies through the browser; false where there is no page. */
export async function copyWithPageClipboard(text: string): Promise<boolean> {
  if (!hasPage()) return false;
  try {
    if (!navigator.clipboard?.writeText) return copyWithSelection(text);
    await navigator.clipboard.writeText(text);
    return true;
  } catch (failure) {
    console.error('Web copy failed:', failure);
    return false;
  }
}
