import {openTestPage} from '@/testing/testPage';
import {readPageQuery, removePageQuery} from './pageQuery.web';

test('a value is taken out of the address, and the rest of it stays, also in browsers that cannot count it', () => {
  const size = Object.getOwnPropertyDescriptor(URLSearchParams.prototype, 'size')!;
  Reflect.deleteProperty(URLSearchParams.prototype, 'size');
  const page = openTestPage('/app?code=1&lang=zh#/credits?code=2&from=share');

  expect(readPageQuery('code')).toBe('1');
  removePageQuery('code');
  expect(page.address()).toBe('/app?lang=zh#/credits?from=share');
  removePageQuery('from');
  expect(page.address()).toBe('/app?lang=zh#/credits');

  page.close();
  Object.defineProperty(URLSearchParams.prototype, 'size', size);
});
