import {mergeLegacyStyles, setGlobalNavigationRef, useNavigation, useStorage} from './index';

it('keeps values in memory until they expire', async () => {
  const storage = useStorage();
  await storage.setItem('a', [1]);
  await storage.setItem('old', 1, {expires: new Date(Date.now() - 1000)});
  await storage.setItem('sb_access_token', 'T');
  await storage.clearAuthTokens();
  expect(await Promise.all(['a', 'old', 'sb_access_token', 'none'].map(storage.getItem))).toEqual([
    [1],
    null,
    null,
    null,
  ]);
});

it('moves through the navigator that was set, and only logs without one', () => {
  const log = jest.spyOn(console, 'log').mockImplementation(() => undefined);
  const navigator = {navigate: jest.fn(), push: jest.fn(), goBack: jest.fn(), canGoBack: () => false};
  const navigation = useNavigation();
  navigation.navigate('/chat');
  expect(log).toHaveBeenCalledWith('Navigate to:', '/chat');
  expect(navigation.canGoBack()).toBe(true);
  setGlobalNavigationRef(navigator);
  navigation.push('/report');
  expect(navigator.push).toHaveBeenCalledWith('/report');
  expect(navigation.canGoBack()).toBe(false);
  setGlobalNavigationRef(null);
});

it('merges styles only on the condition', () => {
  const base = {color: 'red'};
  expect(mergeLegacyStyles(base, {color: 'blue'}, false)).toBe(base);
  expect(mergeLegacyStyles(base, {color: 'blue'}, true)).toEqual({color: 'blue'});
});
