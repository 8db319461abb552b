import {getEnvVar} from '@/core/env';

/** The shell's persistent key-value store. It keeps values with their JSON types. */
export interface ShellStore {
  get(key: string): unknown;
  set(key: string, value: unknown): void;
  delete(key: string): void;
  clear(): void;
  /** The whole content. */
  readonly store: Record<string, unknown>;
}

interface ShellFiles {
  readFile(path: string, encoding: 'utf8'): Promise<string>;
  writeFile(path: string, text: string, encoding: 'utf8'): Promise<void>;
}

interface ShellWindow {
  process?: {type?: string};
  require?: (module: string) => unknown;
}

/** Whether the code runs in the page process of the desktop shell. */
export const isShellPage = (): boolean =>
  typeof window !== 'undefined' && (window as ShellWindow).process?.type === 'renderer';

/** The shell's loader for modules of its own, where it hands one to the page. */
const moduleLoader = () => (isShellPage() ? (window as ShellWindow).require : undefined);

/** Fails when the shell has a module loader but no store. */
export function openShellStore(): ShellStore | undefined {
  const load = moduleLoader();
  if (!load) return undefined;
  const module = load('electron-store') as StoreClass | {default: StoreClass};
  const Store = 'default' in module ? module.default : module;
  return new Store({
    name: 'quenmark-storage',
    encryptionKey: getEnvVar('DESKTOP_STORE_KEY', ''),
    // Our keys hold dots; without this they would become nested records.
    accessPropertiesByDotNotation: false,
  });
}

type StoreClass = new (options: {
  name: string;
  encryptionKey: string;
  accessPropertiesByDotNotation: boolean;
}) => ShellStore;

export const shellFiles = (): ShellFiles | undefined =>
  moduleLoader()?.('fs/promises') as ShellFiles | undefined;
