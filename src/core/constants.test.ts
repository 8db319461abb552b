import {AUTH_CONFIG, NAVIGATION_ROUTES, ROUTE_NAMES, ROUTES} from './constants';

it('names every web path by its key, and gives features the paths that they open', () => {
  expect(ROUTE_NAMES).toMatchObject({CHAT: 'Chat', ALI_TM: 'AliTm', MOBILE_ABOUT_OVRA: 'MobileAboutOvra'});
  expect(ROUTES.CREDIT_MODAL).toBe('/credit-modal');
});

it('opens without a sign-in only paths that exist', () => {
  expect(Object.values<string>(NAVIGATION_ROUTES)).toEqual(
    expect.arrayContaining([...AUTH_CONFIG.publicRoutes]),
  );
});
