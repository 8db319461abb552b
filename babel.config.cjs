const {pageModulesAsText} = require('./scripts/pageModules.cjs');

/**
 * The markdown parser comes compiled for engines without class fields: every field of every piece of a text is set by
 * a chain of calls. Here it is assigned.
 */
function plainParserFields({types}) {
  return {
    name: 'plain-parser-fields',
    visitor: {
      CallExpression(call, {filename}) {
        if (!/[\\/]markdown-it[\\/]dist[\\/]/.test(filename ?? '')) return;
        const {callee, arguments: given} = call.node;
        if (!types.isIdentifier(callee, {name: '_defineProperty'}) || !types.isThisExpression(given[0]))
          return;
        const [target, name, value] = given;
        call.replaceWith(types.assignmentExpression('=', types.memberExpression(target, name, true), value));
      },
    },
  };
}

module.exports = {presets: ['babel-preset-expo'], plugins: [pageModulesAsText, plainParserFields]};
