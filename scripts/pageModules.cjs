// Code that runs inside another page has to reach it as text, and Hermes keeps no source of a function.
// Plain JavaScript: Babel loads this file under whichever Node the Android build finds.
const {readFileSync} = require('node:fs');
const {dirname, resolve, sep} = require('node:path');
const {transformSync} = require('@babel/core');

const PAGE_FOLDER = resolve(__dirname, '../src/onetalk/page') + sep;

const FOR_A_PAGE = {
  configFile: false,
  babelrc: false,
  comments: false,
  minified: true,
  presets: [require.resolve('@babel/preset-typescript')],
  plugins: [
    // A phone without an app store keeps the web view that it was sold with.
    require.resolve('@babel/plugin-transform-optional-chaining'),
    require.resolve('@babel/plugin-transform-nullish-coalescing-operator'),
    [require.resolve('@babel/plugin-transform-modules-commonjs'), {importInterop: 'none'}],
  ],
};

function compile(source, filename) {
  const {code} = transformSync(source, {...FOR_A_PAGE, filename});
  const paths = [...code.matchAll(/\brequire\(["']([^"']+)["']\)/g)].map(([, path]) => path);
  return {code, paths};
}

/**
 * The Babel plugin. Each module of the page folder becomes a `ModuleText` that imports its neighbours
 * as before, so Metro and jest know what depends on what, and no generated file can fall behind.
 */
function pageModulesAsText({template}) {
  return {
    name: 'page-modules-as-text',
    visitor: {
      Program(program, {file, filename}) {
        if (!filename?.startsWith(PAGE_FOLDER)) return;
        const {code, paths} = compile(file.code, filename);
        const isInside = path =>
          path.startsWith('.') && resolve(dirname(filename), path).startsWith(PAGE_FOLDER);
        const stranger = paths.find(path => !isInside(path));
        if (stranger) throw new Error(`Only types can come into the page from "${stranger}".`);

        const uses = paths.map(path => `"${path}": require("${path}")`);
        program.node.body = template.statements.ast(
          `exports.code = ${JSON.stringify(code)}; exports.uses = {${uses.join(', ')}};`,
        );
        program.scope.crawl();
      },
    },
  };
}

const known = new Map();

/**
 * The same for Node, where no bundler runs.
 * @param {string} file
 * @returns {import('../src/onetalk/scriptText').ModuleText}
 */
function readModuleText(file) {
  if (!known.has(file)) {
    const {code, paths} = compile(readFileSync(file, 'utf8'), file);
    const fileOf = path => resolve(dirname(file), path.replace(/(\.ts)?$/, '.ts'));
    known.set(file, {
      code,
      uses: Object.fromEntries(paths.map(path => [path, readModuleText(fileOf(path))])),
    });
  }
  return known.get(file);
}

module.exports = {pageModulesAsText, readModuleText};
