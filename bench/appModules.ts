import {existsSync, readFileSync} from 'node:fs';
import {registerHooks, stripTypeScriptTypes} from 'node:module';
import {join} from 'node:path';
import {fileURLToPath, pathToFileURL} from 'node:url';

const SOURCES = join(import.meta.dirname, '../src');
const SOURCE_ADDRESS = pathToFileURL(SOURCES).href;
const PACKAGE_ADDRESS = pathToFileURL(join(SOURCES, '../package.json')).href;

// The phone's store has its place in the browser's local storage.
const DEVICE_STORE = `data:text/javascript,export default {
  getItem: key => localStorage.getItem(key), setItem: (key, text) => localStorage.setItem(key, text)}`;
const REPLACED: Readonly<Record<string, string>> = {
  'react-native': 'react-native-web',
  '@react-native-async-storage/async-storage': DEVICE_STORE,
};

// The bundler's order for a browser.
const ENDINGS = ['.web.ts', '.ts', '/index.ts'];

/** Lets Node load the app's own modules as the bundler would. Screens, which hold JSX, are left out. */
registerHooks({
  resolve(name, context, next) {
    const isOwn = name.startsWith('@/');
    const isNeighbour = name.startsWith('.') && context.parentURL?.startsWith(SOURCE_ADDRESS);
    if (!isOwn && !isNeighbour) return next(REPLACED[name] ?? name, context);
    const path = isOwn ? join(SOURCES, name.slice(2)) : fileURLToPath(new URL(name, context.parentURL));
    const file = ENDINGS.map(ending => path + ending).find(existsSync);
    return file ? {url: pathToFileURL(file).href, shortCircuit: true} : next(name, context);
  },
  load(url, context, next) {
    if (url === PACKAGE_ADDRESS) {
      // The bundler lets the settings take the version out of it by name.
      const source = `export const {version} = ${readFileSync(fileURLToPath(url), 'utf8')}`;
      return {format: 'module', source, shortCircuit: true};
    }
    if (!url.startsWith(SOURCE_ADDRESS)) return next(url, context);
    const source = stripTypeScriptTypes(readFileSync(fileURLToPath(url), 'utf8'), {mode: 'transform'});
    return {format: 'module', source, shortCircuit: true};
  },
});
