const LEAVING_MS = 500;

export const IS_BROWSER_PAGE: boolean = true;

export const getUserAgent = (): string => navigator.userAgent;

export const getCurrentPageUrl = (): string => location.href;

/** A browser never says whether an app took the address. One that did has hidden the page. */
export function leaveFor(address: string): Promise<boolean> {
  return new Promise(resolve => {
    // In a frame: where no app answers, an embedded browser would put its error page in place of ours.
    const frame = Object.assign(document.createElement('iframe'), {hidden: true, src: address});
    const end = () => {
      clearTimeout(timer);
      document.removeEventListener('visibilitychange', end);
      frame.remove();
      resolve(document.visibilityState === 'hidden');
    };
    const timer = setTimeout(end, LEAVING_MS);
    document.addEventListener('visibilitychange', end);
    document.body.append(frame);
  });
}
