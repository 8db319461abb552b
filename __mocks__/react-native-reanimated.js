// The package's own stand-in needs its native part. Here every animation has come to its end at once.
const {FlatList, Image, ScrollView, Text, View} = require('react-native');

const atOnce = (value, _config, whenDone) => {
  whenDone?.(true);
  return value;
};

const Animated = {FlatList, Image, ScrollView, Text, View, createAnimatedComponent: component => component};

module.exports = {
  __esModule: true,
  default: Animated,
  ...Animated,
  Easing: new Proxy({}, {get: () => () => 0}),
  ReduceMotion: {System: 'system', Always: 'always', Never: 'never'},
  cancelAnimation: () => undefined,
  interpolate: (_value, _input, output) => output.at(-1),
  runOnJS: run => run,
  runOnUI: run => run,
  useAnimatedStyle: style => style(),
  useDerivedValue: read => ({value: read()}),
  useSharedValue: value => require('react').useRef({value}).current,
  withDelay: (_delay, value) => value,
  withRepeat: value => value,
  withSequence: (...values) => values.at(-1),
  withSpring: atOnce,
  withTiming: atOnce,
};
