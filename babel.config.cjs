const {pageModulesAsText} = require('./scripts/pageModules.cjs');

module.exports = {presets: ['babel-preset-expo'], plugins: [pageModulesAsText]};
