import * as SecureStore from 'expo-secure-store';
import {getSecureItem} from './secureItems';

it('asks a key store again that does not answer at once', async () => {
  jest
    .mocked(SecureStore.getItemAsync)
    .mockRejectedValueOnce(new Error('busy'))
    .mockResolvedValueOnce('token');
  expect(await getSecureItem('session')).toBe('token');
});
