import {processColor, StyleSheet} from 'react-native';
import type {ReactTestRendererJSON, ReactTestRendererNode} from 'react-test-renderer';

const {
  default: NATIVE_STYLES,
}: {default: object} = require('react-native/Libraries/Components/View/ReactNativeStyleAttributes');

/** Unknown to the native renderer, which passes over them without harm. */
const BROWSER_STYLES = ['touchAction'];
const TAKES_TEXT = /^(Text|TextInput|RNSVG(Text|TSpan))$/;
const CSS_LENGTH =
  /^-?[\d.]+(px|r?em|[sdl]?v[wh]|ch|pt)$|^(calc|var|min|max|clamp)\(|^(fit|max|min)-content$/;

/** What a browser takes in its stride and the native renderer refuses, in a drawn tree. */
export function nativeFaultsOf(tree: ReactTestRendererNode | ReactTestRendererNode[] | null): string[] {
  const faults = new Set<string>();
  const visit = (node: ReactTestRendererNode, parent: string) => {
    if (typeof node === 'string') {
      if (node && !TAKES_TEXT.test(parent)) faults.add(`"${node}" stands in a ${parent}, outside a Text`);
      return;
    }
    styleFaultsOf(node).forEach(fault => faults.add(fault));
    node.children?.forEach(child => visit(child, node.type));
  };
  for (const root of [tree ?? []].flat()) visit(root, 'root');
  return [...faults];
}

function styleFaultsOf({type, props}: ReactTestRendererJSON): string[] {
  const style: object = StyleSheet.flatten([props.style, props.contentContainerStyle]) ?? {};
  return Object.entries(style).flatMap(([name, value]) => {
    if (value == null || BROWSER_STYLES.includes(name)) return [];
    const isRefused =
      !(name in NATIVE_STYLES) ||
      (/color$/i.test(name) && processColor(value) == null) ||
      (typeof value === 'string' && CSS_LENGTH.test(value));
    return isRefused ? [`a ${type} has the style ${name}: ${JSON.stringify(value)}`] : [];
  });
}
