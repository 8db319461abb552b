/** Whether the page's own spinner, which goes with the app's first drawing, has come to show. */
export function isStartMarkShown(): boolean {
  const root = document.getElementById('root');
  return root?.childElementCount === 0 && getComputedStyle(root, '::before').visibility === 'visible';
}
