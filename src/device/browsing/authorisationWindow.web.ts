import type {AuthorisationWindow} from './authorisationWindow';

const NAME = 'wechat-auth';
const LOOK_EVERY_MS = 600;

/** To be called within a press: later the browser blocks it, and then there is no window. */
export function openAuthorisationWindow(): AuthorisationWindow | undefined {
  const popup = window.open('', NAME, 'width=500,height=700');
  if (!popup) return undefined;
  return {
    close: () => popup.close(),
    authorise(address) {
      popup.location.href = address;
      return new Promise(resolve => {
        const timer = setInterval(() => {
          const answer = answerIn(popup);
          // A refusal comes back to a blank page as well.
          if (!popup.closed && !answer?.has('access_token') && !answer?.has('error')) return;
          clearInterval(timer);
          popup.close();
          resolve(answer?.get('access_token') || undefined);
        }, LOOK_EVERY_MS);
      });
    },
  };
}

function answerIn(popup: Window): URLSearchParams | undefined {
  try {
    const {origin, hash, search} = popup.location;
    return origin === window.location.origin ? new URLSearchParams((hash || search).slice(1)) : undefined;
  } catch {
    // The provider's own pages cannot be read from here.
    return undefined;
  }
}

/** That window comes back to this site. The token in its address is for the page that opened it. */
export const isAuthorisationWindow = (): boolean => window.name === NAME;
