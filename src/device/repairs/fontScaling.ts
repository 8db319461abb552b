import {createElement, type ComponentType} from 'react';

type ScalableText = ComponentType<{allowFontScaling?: boolean}>;

/**
 * Keeps every text and text input at its designed size, whatever the system's text size is.
 * Function components know no default properties any more, so the toolkit's entry hands out versions with
 * the setting put in. Call it before any screen draws.
 */
export function switchFontScalingOff(): void {
  // The module itself, not an import's copy of it: screens read the components from there when they draw.
  const toolkit = require('react-native') as Record<string, ScalableText>;
  for (const name of ['Text', 'TextInput']) {
    const Original = toolkit[name];
    if (!Original) continue;
    const Unscaled: ScalableText = props => createElement(Original, {allowFontScaling: false, ...props});
    Object.defineProperty(toolkit, name, {
      configurable: true,
      enumerable: true,
      // With what the original carries beside itself, such as the input's `State`.
      value: Object.assign(Unscaled, Original, {displayName: name}),
    });
  }
}
