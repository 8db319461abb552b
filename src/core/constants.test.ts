import {AUTH_CONFIG, NAVIGATION_ROUTES, ROUTE_NAMES, ROUTES} from './constants';

it('gives every web path a name, and features the paths that they open', () => {
  expect(Object.keys(ROUTE_NAMES)).toEqual(Object.keys(NAVIGATION_ROUTES));
  expect(ROUTES.CREDIT_MODAL).toBe('/credit-modal');
});

it('opens without a sign-in only paths that exist', () => {
  expect(Object.values<string>(NAVIGATION_ROUTES)).toEqual(
    expect.arrayContaining([...AUTH_CONFIG.publicRoutes]),
  );
});
