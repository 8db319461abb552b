const {join} = require('node:path');
const {getDefaultConfig} = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

config.resolver.resolveRequest = (context, name, platform) => {
  // 15 kB of named characters, which browsers know by themselves. The parser calls a single function of it.
  const isEntities = name === 'entities' && /\/markdown-it\/dist\//.test(context.originModulePath);
  if (platform === 'web' && isEntities)
    return {type: 'sourceFile', filePath: join(__dirname, 'src/markdown/parsing/browserEntities.ts')};
  return context.resolveRequest(context, name, platform);
};

module.exports = config;
