import type {ShellFiles, ShellModules, ShellStore} from '../../../src/device/desktopShell.ts';

// A shell's store and files outlast the window. Here the browser's storage does that for them.

class Store implements ShellStore {
  private readonly prefix: string;

  constructor({name}: {name: string}) {
    this.prefix = `shell-store/${name}/`;
  }

  get(key: string): unknown {
    const text = localStorage.getItem(this.prefix + key);
    return text === null ? undefined : JSON.parse(text);
  }

  set(key: string, value: unknown): void {
    localStorage.setItem(this.prefix + key, JSON.stringify(value));
  }

  delete(key: string): void {
    localStorage.removeItem(this.prefix + key);
  }

  clear(): void {
    for (const key of Object.keys(this.store)) this.delete(key);
  }

  get store(): Record<string, unknown> {
    const items = Object.keys(localStorage).filter(item => item.startsWith(this.prefix));
    return Object.fromEntries(
      items.map(item => item.slice(this.prefix.length)).map(key => [key, this.get(key)]),
    );
  }
}

const files: ShellFiles = {
  async readFile(path) {
    const text = localStorage.getItem(`shell-files/${path}`);
    if (text === null) throw new Error(`No such file: ${path}`);
    return text;
  },
  writeFile: async (path, text) => localStorage.setItem(`shell-files/${path}`, text),
};

const MODULES: ShellModules = {'electron-store': Store, 'fs/promises': files};

export const loadModule = <Name extends keyof ShellModules>(name: Name): ShellModules[Name] => MODULES[name];
