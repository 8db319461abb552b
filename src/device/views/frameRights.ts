/**
 * The sandbox of a frame that shows `address` inside a page of `ownAddress`. Pages of the app's own origin run
 * freely. Any other keeps to its frame and may not lead the app's window away; and what only carries an
 * address (blob:, data:, javascript:) would count as the app's own page, so it gets no origin at all.
 */
export function frameRights(address: string, ownAddress: string): string | undefined {
  const {protocol, origin} = new URL(address, ownAddress);
  if (protocol !== 'http:' && protocol !== 'https:') return 'allow-scripts';
  if (origin === new URL(ownAddress).origin) return undefined;
  return 'allow-scripts allow-forms allow-popups allow-same-origin';
}
