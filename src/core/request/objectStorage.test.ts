import {signIn, TestServer} from '@/testing/testServer';
import {encodeObjectPath, objectAddress, objectKeyOf} from './objectPath';
import {
  downloadFile,
  generateUniquePath,
  listFiles,
  uploadFile,
  validateFileSize,
  validateFileType,
} from './objectStorage';

let server: TestServer;

beforeEach(async () => {
  server = new TestServer();
  await signIn('T1');
});

it('sends the content with its type and its terms', async () => {
  const file = new Blob(['png'], {type: 'image/png'});
  const options = {cacheControl: '3600', upsert: true};
  const result = await uploadFile({bucket: 'avatars', path: 'users/u1/1_a.png', file, options});
  expect(result.success).toBe(true);
  expect(server.last).toMatchObject({
    method: 'POST',
    path: '/storage/v1/object/avatars/users/u1/1_a.png?upsert=true',
    headers: {'Content-Type': 'image/png', 'Cache-Control': '3600', Authorization: 'Bearer T1'},
  });
});

it('tells a refusal by its status, and an ended session by its own text', async () => {
  const upload = {bucket: 'avatars', path: 'a', file: new Blob(['x'])};
  server.replyWith({}, 413);
  expect(await uploadFile(upload)).toEqual({success: false, error: '上传失败，状态码: 413'});
  expect(await downloadFile('avatars', 'a')).toEqual({success: false, error: '下载失败'});
  server.replyWith({}, 401);
  expect(await uploadFile(upload)).toEqual({success: false, error: '认证失败'});
});

it('reads an empty object', async () => {
  server.replyWith(() => new Response(''));
  expect((await downloadFile('avatars', 'a')).data?.byteLength).toBe(0);
});

it('asks for a list without the limit 0', async () => {
  await listFiles({bucket: 'files', path: 'u1', limit: 0, offset: 5, sortBy: {column: 'name', order: 'asc'}});
  expect(server.last?.path).toBe('/storage/v1/object/list/files/u1?offset=5&sortBy=name%3Aasc');
});

it.each([
  ['u1/12/C# 报告?.md', 'u1/12/C%23%20报告%3F.md'],
  ['u1/12/a%20b.md', 'u1/12/a%20b.md'],
  ['u1/../u2/a.md', null],
  ['u1/%2E./u2/a.md', null],
  ['u1\\..\\u2', 'u1%5C..%5Cu2'],
])('keeps the key %s in its place', (key, encoded) => {
  expect(encodeObjectPath(key)).toBe(encoded);
});

it('leads from a public address to the one for the owner', () => {
  const key = objectKeyOf('https://any.example/storage/v1/object/public/files/u1/12/a.md');
  expect(objectAddress('authenticated', key ?? '')).toBe(
    'https://www.quenmark.example/storage/v1/object/authenticated/files/u1/12/a.md',
  );
  expect(objectKeyOf('https://any.example/a.md')).toBeNull();
});

it.each([
  ['a.b.png', '.png'],
  ['photo', '.photo'],
  ['', '.'],
])('makes a path for "%s"', (name, ending) => {
  const path = generateUniquePath(name, 'u1');
  expect(path).toMatch(/^users\/u1\/\d+_[a-z0-9]{1,13}\.\w*$/);
  expect(path.endsWith(ending)).toBe(true);
});

it('checks type and size', () => {
  expect(validateFileType({type: 'image/png'}, ['image/png'])).toBe(true);
  expect(validateFileType({type: ''}, [''])).toBe(false);
  expect(validateFileSize({size: 5_242_880}, 5)).toBe(true);
  expect(validateFileSize({size: 5_242_881}, 5)).toBe(false);
  expect(validateFileSize({}, 5)).toBe(false);
});
