import {render, screen} from '@testing-library/react-native';
import {CountryFlag, countryFlagMap, countryFlagNameMap, getCountryCode} from './CountryFlag';

it.each([
  ['icbu-icon-flag icbu-icon-flag-us', 'us'],
  ['icbu-icon-flag-medium icbu-icon-flag-de', 'de'],
  ['icbu-icon-flag-fr icbu-icon-flag-de', 'fr'],
  ['icbu-icon-flag-US', 'us'],
  ['icbu-icon-flag-us-small', 'us'],
  ['icbu-icon-flag- icbu-icon-flag-it', 'it'],
  ['x\ticbu-icon-flag-us', undefined],
  ['icbu-icon-flag-us\ticbu-icon-flag-medium', undefined],
  ['other', undefined],
  ['', undefined],
  [undefined, undefined],
])('finds the country in %j', (classes, code) => {
  expect(getCountryCode(classes)).toBe(code);
});

it('knows 197 countries, two of them without a name, and nothing else', () => {
  expect(Object.keys(countryFlagMap)).toHaveLength(197);
  expect(Object.keys(countryFlagNameMap)).toHaveLength(195);
  expect(countryFlagMap.de).toMatch(/^https?:.*\/w160\/de\.png$/);
  expect([countryFlagNameMap.de, countryFlagNameMap.sc, countryFlagNameMap.DE]).toEqual([
    '德国',
    undefined,
    undefined,
  ]);
  expect([countryFlagMap.za, countryFlagMap.constructor]).toEqual([undefined, undefined]);
});

it('shows an emoji on a phone, an empty place for an unknown country, and nothing without a flag', async () => {
  await render(<CountryFlag countryStyle="icbu-icon-flag-us" />);
  expect(screen.getByLabelText('美国')).toHaveTextContent('🇺🇸');

  await screen.rerender(<CountryFlag countryStyle="icbu-icon-flag-constructor" />);
  expect(screen.toJSON()).toMatchObject({type: 'Text', children: null});

  await screen.rerender(<CountryFlag countryStyle="" />);
  expect(screen.toJSON()).toBeNull();
});
