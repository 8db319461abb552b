import {JSDOM} from 'jsdom';
import {createDefaultStorageConfig, createStorageManager} from '../instances';
import {DesktopStorageAdapter} from './DesktopStorageAdapter';
import {WebStorageAdapter} from './WebStorageAdapter';

const originals = {localStorage: globalThis.localStorage, sessionStorage: globalThis.sessionStorage};
let page: JSDOM['window'];

const define = (values: object) => {
  for (const [name, value] of Object.entries(values)) {
    Object.defineProperty(globalThis, name, {configurable: true, writable: true, value});
  }
};

beforeEach(() => {
  page = new JSDOM('', {url: 'https://app.example/'}).window;
  define({document: page.document, localStorage: page.localStorage, sessionStorage: page.sessionStorage});
  jest.spyOn(console, 'warn').mockImplementation(() => undefined);
});

afterEach(() => {
  define({document: undefined, ...originals});
  jest.restoreAllMocks();
});

describe('in a browser', () => {
  it('lets the manager keep a session over a reload, in every kind of place', async () => {
    const config = createDefaultStorageConfig('web');
    for (const type of ['local', 'session', 'secure', 'memory'] as const) {
      await createStorageManager('web', config).set('key', {id: 5}, {type});
      expect(await createStorageManager('web', config).get('key')).toEqual({id: 5});
      await createStorageManager('web', config).remove('key');
    }
    // Only a call that asks for a cookie writes one.
    expect(page.document.cookie).toBe('');
  });

  it('finds an entry in local storage, then session storage, then the cookies', async () => {
    const adapter = new WebStorageAdapter();
    page.document.cookie = 'a=%5B1%5D';
    expect(await adapter.getItem('a')).toEqual([1]);
    page.sessionStorage.setItem('a', '{"value":5}');
    expect(await adapter.getItem('a')).toBe(5);
    page.localStorage.setItem('a', 'no json');
    expect(await adapter.getItem('a')).toBe('no json');
    expect(await adapter.getAllKeys()).toEqual(['a']);
    await adapter.removeItem('a');
    expect(await adapter.getItem('a')).toBeNull();
  });

  it('writes a cookie beside the entry', async () => {
    const cookie = jest.spyOn(page.document, 'cookie', 'set');
    await new WebStorageAdapter().setItem('a', '1 2', {cookie: {path: '/', sameSite: 'Lax', secure: true}});
    expect(cookie).toHaveBeenCalledWith('a=1%202; path=/; SameSite=Lax; Secure');
    expect(page.localStorage.getItem('a')).toBe('1 2');
  });

  it('refuses an unknown kind and reports a full store', async () => {
    const adapter = new WebStorageAdapter();
    await expect(adapter.setItem('a', 1, {type: 'cloud' as 'local'})).rejects.toMatchObject({
      message: 'Unsupported storage type: cloud',
      code: 'STORAGE_CORRUPTED',
      key: 'a',
    });
    await expect(adapter.setItem('a', 'x'.repeat(6_000_000))).rejects.toMatchObject({
      code: 'STORAGE_QUOTA_EXCEEDED',
    });
    await adapter.setItem('key', 'x'.repeat(997));
    expect(await adapter.checkQuota()).toEqual({used: 1000, available: 5_241_880, total: 5_242_880});
  });

  it('sweeps expired envelopes and leaves live data with a field of that name', async () => {
    const adapter = new WebStorageAdapter();
    page.localStorage.setItem('old', JSON.stringify({value: 1, expires: Date.now() - 1}));
    page.localStorage.setItem('live', JSON.stringify({value: {expires: 5}}));
    page.localStorage.setItem('foreign', JSON.stringify({expires: 5}));
    await adapter.cleanupExpired();
    expect(await adapter.getAllKeys()).toEqual(['live', 'foreign']);
  });
});

describe('in the desktop shell', () => {
  const files = new Map<string, string>();

  class ShellStore {
    content = new Map<string, unknown>();
    get = (key: string) => this.content.get(key);
    set = (key: string, value: unknown) => void this.content.set(key, value);
    delete = (key: string) => void this.content.delete(key);
    clear = () => this.content.clear();
    get store() {
      return Object.fromEntries(this.content);
    }
  }

  const modules: Record<string, unknown> = {
    'electron-store': ShellStore,
    'fs/promises': {
      readFile: async (path: string) => files.get(path),
      writeFile: async (path: string, text: string) => void files.set(path, text),
    },
  };

  const enterShell = () => {
    define({window: {process: {type: 'renderer'}, require: (name: string) => modules[name]}});
    jest.spyOn(console, 'info').mockImplementation(() => undefined);
  };

  afterEach(async () => {
    await new DesktopStorageAdapter().clear();
    define({window: globalThis});
  });

  it('keeps Chinese texts enciphered', async () => {
    enterShell();
    const manager = createStorageManager('desktop', createDefaultStorageConfig('desktop'));
    await manager.set('draft', '阀门 111');
    expect(await manager.get('draft')).toBe('阀门 111');
  });

  it("uses the shell's store for lasting values, with their types", async () => {
    enterShell();
    const adapter = new DesktopStorageAdapter();
    await adapter.setItem('a', {n: 1});
    await adapter.setItem('b', 'text', {type: 'session'});
    expect([await adapter.getItem('a'), page.localStorage.length]).toEqual([{n: 1}, 0]);
    expect(page.sessionStorage.getItem('b')).toBe('text');
  });

  it('falls back to memory where the page has no store at all', async () => {
    define({localStorage: undefined, sessionStorage: undefined});
    const adapter = new DesktopStorageAdapter();
    await adapter.setItem('a', [1], {type: 'secure'});
    await adapter.setItem('b', [2], {type: 'session'});
    await adapter.setItem('c', '');
    expect(await adapter.getItem('b')).toEqual([2]);
    expect(await adapter.getItem('c')).toBeNull();
    expect(adapter.getStorageStats()).toMatchObject({localStorageAvailable: false, memoryStorageSize: 3});
  });

  it('exports everything and brings it back', async () => {
    enterShell();
    const adapter = new DesktopStorageAdapter();
    await adapter.setItem('a', {n: 1});
    await adapter.setItem('b', 'text', {type: 'session'});
    await adapter.setItem('c', 'kept', {type: 'memory'});
    await adapter.exportToFile('/backup.json');
    await adapter.clear();
    await adapter.importFromFile('/backup.json');
    expect([await adapter.getItem('a'), await adapter.getItem('b'), await adapter.getItem('c')]).toEqual([
      {n: 1},
      'text',
      'kept',
    ]);
  });

  it('says so when there is no file system', async () => {
    await expect(new DesktopStorageAdapter().exportToFile('/backup.json')).rejects.toMatchObject({
      message: 'File system not available',
      code: 'STORAGE_UNAVAILABLE',
    });
  });
});
