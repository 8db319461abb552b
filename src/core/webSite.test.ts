import {buildAuthenticatedWebUrl, parseAuthenticatedWebHash} from './webSite';

const authData = {
  accessToken: 'a+b/c=',
  refreshToken: 'r&r',
  userId: 'u1',
  expiresAt: new Date('2026-01-05T08:30:00.123Z'),
};

const hashOf = (link: string) => link.slice(link.indexOf('#'));

it('brings the session and the path back unchanged', () => {
  const link = buildAuthenticatedWebUrl(authData, '/credit-modal?isMobile=true', 'site.example/');
  expect(link).toMatch(/^https:\/\/site\.example\/login#auth_data=%7B%22accessToken%22/);
  expect(link).toMatch(/&redirect=%2Fcredit-modal%3FisMobile%3Dtrue$/);
  const handOver = {authData, redirectPath: '/credit-modal?isMobile=true'};
  expect(parseAuthenticatedWebHash(hashOf(link))).toEqual(handOver);
  expect(parseAuthenticatedWebHash(hashOf(link).slice(1))).toEqual(handOver);
});

it.each([
  ['site.example', 'https://site.example/login'],
  ['HTTP://site.example//', 'HTTP://site.example/login'],
  ['  ', 'https://www.quenmark.example/login'],
])('leads to the site "%s"', (domain, address) => {
  expect(buildAuthenticatedWebUrl(authData, '/', domain).split('#')[0]).toBe(address);
});

it.each([
  ['credit-modal', '/credit-modal'],
  ['', '/'],
  ['//other.example', '/'],
  ['/\\other.example', '/'],
  ['/\t/other.example', '/'],
  ['https://other.example', '/https://other.example'],
])('keeps the path %j on the site', (path, expected) => {
  const hash = hashOf(buildAuthenticatedWebUrl(authData, '/x')).replace('%2Fx', encodeURIComponent(path));
  expect(parseAuthenticatedWebHash(hash)?.redirectPath).toBe(expected);
});

it.each([
  ['#redirect=%2F'],
  ['#auth_data=nonsense'],
  [`#auth_data=${encodeURIComponent(JSON.stringify({...authData, refreshToken: undefined}))}`],
  [`#auth_data=${encodeURIComponent(JSON.stringify({...authData, accessToken: 'eyJh…'}))}`],
  [`#auth_data=${encodeURIComponent(JSON.stringify({...authData, expiresAt: 'soon'}))}`],
])('finds no session in %s', hash => {
  expect(parseAuthenticatedWebHash(hash)).toBeNull();
});
