import {leaveFor} from '@/device/browsing/browserPage';
import type {PlatformContext} from './platformContext';

/** Addresses that open the page again in a browser of its own: Chrome, QQ Browser, the system's search. */
export function buildExternalOpenCandidates(
  pageUrl: string,
  {isAndroid, isIos}: Pick<PlatformContext, 'isAndroid' | 'isIos'>,
): string[] {
  const bare = pageUrl.replace(/^https?:\/\//i, '');
  const encoded = encodeURIComponent(pageUrl);
  const intent = (app: string) => `intent://${bare}#Intent;scheme=https;package=${app};end`;
  const qqBrowser = `mttbrowser://url=${encoded}`;
  if (isAndroid) return [intent('com.android.chrome'), intent('com.tencent.mtt'), qqBrowser];
  return isIos ? [`googlechrome://${bare}`, qqBrowser, `x-web-search://?${encoded}`] : [];
}

/** Tries them in turn, and tells whether one opened. */
export async function tryOpenExternalCandidates(pageUrl: string, context: PlatformContext): Promise<boolean> {
  for (const candidate of buildExternalOpenCandidates(pageUrl, context)) {
    if (await leaveFor(candidate)) return true;
  }
  return false;
}
