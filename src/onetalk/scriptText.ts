/** What the build makes of a module that runs in another page (scripts/pageModules.cjs). */
export interface ModuleText {
  /** The body of a function of `require` and `exports`. */
  code: string;
  /** The modules that it imports, by the paths it writes. */
  uses: Record<string, ModuleText>;
}

/** One script that loads `entry` with all that it imports, and calls its `start`. Its value is true. */
export function scriptText(entry: ModuleText, argument?: unknown): string {
  // A set also visits what is added while it is gone through.
  const found = new Set([entry]);
  for (const {uses} of found) for (const used of Object.values(uses)) found.add(used);

  const modules = [...found];
  const definitions = modules.map(({code, uses}) => {
    const places = Object.entries(uses).map(([path, used]) => [path, modules.indexOf(used)]);
    return `[function (require, exports) {${code}}, ${JSON.stringify(Object.fromEntries(places))}]`;
  });
  return `(function (modules) {
  const loaded = [];
  function load(place) {
    if (!loaded[place]) modules[place][0](path => load(modules[place][1][path]), (loaded[place] = {}));
    return loaded[place];
  }
  load(0).start(${JSON.stringify(argument)});
})([${definitions.join(',\n')}]);
true;`;
}
