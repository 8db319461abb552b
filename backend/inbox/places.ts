export const INBOX_PATH = '/message/weblitePWA.htm';
export const SIGN_IN_PATH = '/signin.htm';
export const ELSEWHERE_PATH = '/elsewhere.htm';

/** Being signed in is this cookie and nothing else. */
export const SESSION_COOKIE = 'inbox_session';

/** The item of `sessionStorage` that holds all else. */
export const STATE_KEY = 'inbox-stand-in';
