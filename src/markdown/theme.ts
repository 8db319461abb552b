import {StyleSheet} from 'react-native';
import {isIOS} from '@/core/platform';
import {stackBox} from '@/device/repairs/stackBox';
import {colors} from '@/ui/designTokens';
import {ms} from '@/ui/tokens';

/** Colours by what they are for. An empty one counts as absent. */
export interface MarkdownTheme {
  backgroundColor: string;
  textColor: string;
  mutedTextColor: string;
  linkColor: string;
  codeBackgroundColor: string;
  codeBorderColor: string;
  codeTextColor: string;
  quoteBackgroundColor: string;
  quoteBorderColor: string;
  tableHeavyBorderColor: string;
  tableLightBorderColor: string;
}

const FALLBACK: MarkdownTheme = {
  backgroundColor: 'transparent',
  textColor: '#111827',
  mutedTextColor: '#6b7280',
  linkColor: colors.semantic.info[600],
  codeBackgroundColor: 'transparent',
  codeBorderColor: 'transparent',
  codeTextColor: '#111827',
  quoteBackgroundColor: 'transparent',
  quoteBorderColor: 'transparent',
  tableHeavyBorderColor: 'transparent',
  tableLightBorderColor: 'transparent',
};

export function getThemeColors(theme: Partial<MarkdownTheme>): MarkdownTheme {
  const given = Object.entries(theme).filter(([, color]) => color);
  return {...FALLBACK, ...Object.fromEntries(given)};
}

export const getFontSize = (fontSize?: number) => ms(typeof fontSize === 'number' ? fontSize : 14);

export const MONOSPACE = isIOS() ? 'Menlo' : 'monospace';

const headingSize = (fontSize: number, depth: number) =>
  fontSize + Math.max(1, 7 - Math.min(6, Math.max(1, depth)));

function createStyles(theme: MarkdownTheme, fontSize: number, isSelectable: boolean) {
  const run = {
    color: theme.textColor,
    fontSize,
    lineHeight: Math.round(fontSize * 1.55),
    includeFontPadding: false,
    userSelect: isSelectable ? 'text' : undefined,
  } as const;
  // A word that is longer than its column breaks, instead of running into the next one.
  const cellText = {...run, maxWidth: '100%', padding: 8} as const;
  const heading = (depth: number) => {
    const size = headingSize(fontSize, depth);
    return {
      ...run,
      fontSize: size,
      lineHeight: Math.round(size * 1.35),
      fontWeight: '700',
      marginVertical: 8,
    } as const;
  };
  return StyleSheet.create({
    root: {...stackBox, width: '100%', backgroundColor: theme.backgroundColor},
    paragraph: {...run, marginBottom: 12},
    heading1: heading(1),
    heading2: heading(2),
    heading3: heading(3),
    heading4: heading(4),
    heading5: heading(5),
    heading6: heading(6),
    strong: {fontWeight: '700'},
    emphasis: {fontStyle: 'italic'},
    delete: {textDecorationLine: 'line-through'},
    link: {color: theme.linkColor, textDecorationLine: 'underline'},
    inlineCode: {
      fontFamily: MONOSPACE,
      fontSize,
      color: theme.codeTextColor,
      backgroundColor: theme.codeBackgroundColor,
    },
    blockquote: {
      borderLeftWidth: 4,
      borderLeftColor: theme.quoteBorderColor,
      backgroundColor: theme.quoteBackgroundColor,
      paddingLeft: 12,
      marginBottom: 12,
    },
    // The rule beside it ends with the text, not with the distance to what follows.
    quoted: {marginBottom: -12},
    item: {flexDirection: 'row'},
    bullet: {...run, minWidth: 16, marginRight: 6},
    // Wide enough for two digits, so that the text of item 10 begins below that of item 9.
    number: {
      ...run,
      minWidth: Math.max(16, Math.ceil(fontSize * 1.5)),
      marginRight: 6,
      fontVariant: ['tabular-nums'],
    },
    itemParagraph: {...run, marginBottom: 12, flex: 1},
    itemContent: {flex: 1},
    thematicBreak: {height: 1, marginVertical: 12, backgroundColor: theme.codeBorderColor, opacity: 0.3},
    firstColumn: {borderRightWidth: 0.5, borderRightColor: theme.tableHeavyBorderColor},
    column: {borderRightWidth: 0.5, borderRightColor: theme.tableLightBorderColor},
    headerCell: {borderBottomWidth: 1, borderBottomColor: theme.tableHeavyBorderColor},
    cell: {borderBottomWidth: 0.5, borderBottomColor: theme.tableHeavyBorderColor},
    cellText,
    firstCellText: {...cellText, paddingLeft: 0},
  });
}

export type MarkdownStyles = ReturnType<typeof createStyles>;

const styles = new Map<string, MarkdownStyles>();

/** Every view of one look shares its styles: the toolkit works out each of them only once. */
export function getMarkdownStyles(
  theme: MarkdownTheme,
  fontSize: number,
  isSelectable = false,
): MarkdownStyles {
  const key = [...Object.values(theme), fontSize, isSelectable].join('|');
  let known = styles.get(key);
  if (!known) styles.set(key, (known = createStyles(theme, fontSize, isSelectable)));
  return known;
}
