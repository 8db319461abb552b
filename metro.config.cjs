const {join} = require('node:path');
const {getDefaultConfig} = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

/**
 * What a visitor's browser would load for nothing. Of each package only what is written here is left out or replaced:
 * - the toolkit's animations offer moving lists, and with them bring all lists along;
 * - its styles get prefixes for browsers that are long gone;
 * - the drawings can also be read from a text, pressed, and turned by a list of steps, which ours never are;
 * - the markdown parser holds a list of every named character, which browsers know by themselves, and looks after
 *   addresses in ways that our own rules replace.
 */
const MOVING_LIST = /\/Animated(?:Flat|Section)List$/;
const OF_DRAWINGS = /\/(?:xml|SvgTouchableMixin|extractTransform)$/;
const OF_PARSER = {
  entities: 'browserEntities.ts',
  'linkify-it': 'noLinkFinder.ts',
  mdurl: undefined,
  'punycode.js': undefined,
};

config.resolver.resolveRequest = (context, name, platform) => {
  if (platform === 'web') {
    if (MOVING_LIST.test(name)) return {type: 'empty'};
    if (
      name === './static' &&
      /\/react-native-web\/dist\/modules\/prefixStyles\//.test(context.originModulePath)
    )
      return {type: 'sourceFile', filePath: join(__dirname, 'src/device/repairs/stylePrefixes.ts')};
    if (OF_DRAWINGS.test(name) && /\/react-native-svg\/lib\//.test(context.originModulePath))
      return {type: 'empty'};
    if (name in OF_PARSER && /\/markdown-it\/dist\//.test(context.originModulePath)) {
      const file = OF_PARSER[name];
      if (!file) return {type: 'empty'};
      return {type: 'sourceFile', filePath: join(__dirname, 'src/markdown/parsing', file)};
    }
  }
  return context.resolveRequest(context, name, platform);
};

module.exports = config;
