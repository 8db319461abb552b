import {palette} from '@/ui/tokens';

const FONTS =
  "-apple-system, BlinkMacSystemFont,'Microsoft YaHei',  'Figtree', 'Segoe UI', 'Roboto', 'Oxygen', 'Ubuntu', 'Cantarell', 'Fira Sans', 'Droid Sans', 'Helvetica Neue', sans-serif";

const COMPACT = {
  fontSize: {xs: 10, sm: 12, base: 13, lg: 14, xl: 16, '2xl': 18, '3xl': 20, '4xl': 24},
  spacing: {xs: 2, sm: 4, md: 6, lg: 8, xl: 12, '2xl': 16, '3xl': 24},
};
const NORMAL: typeof COMPACT = {
  fontSize: {xs: 11, sm: 13, base: 14, lg: 16, xl: 18, '2xl': 20, '3xl': 24, '4xl': 28},
  spacing: {xs: 3, sm: 6, md: 8, lg: 12, xl: 16, '2xl': 24, '3xl': 32},
};

/**
 * Text styles for screens that lay markdown out themselves. Colours with "$" are tokens of the layout kit.
 * For code around the app.
 */
export function createMarkdownStyle(compact: boolean, color?: string) {
  const {fontSize, spacing} = compact ? COMPACT : NORMAL;
  const main = color || palette.icon;
  const lines = (compactHeight: number, height: number) => ({lineHeight: compact ? compactHeight : height});
  const space = (above: keyof typeof spacing, below: keyof typeof spacing) => ({
    marginTop: spacing[above],
    marginBottom: spacing[below],
  });
  const list = {marginTop: 4, marginBottom: 4, paddingLeft: 4, flexShrink: 1};
  const cell = {
    color: '#374151',
    backgroundColor: palette.bg_1,
    fontFamily: FONTS,
    flex: 1,
    borderBottomWidth: 1,
  };

  return {
    fontSize,
    spacing,
    text: {fontSize: fontSize.base, color: main, ...lines(20, 24)},
    heading1: {
      fontSize: fontSize['4xl'],
      fontWeight: '700',
      color: main,
      ...lines(28, 36),
      ...space('3xl', 'lg'),
      letterSpacing: -0.5,
    },
    heading2: {
      fontSize: fontSize['3xl'],
      fontWeight: '600',
      color: main,
      ...lines(24, 32),
      ...space('2xl', 'md'),
      letterSpacing: -0.25,
    },
    heading3: {
      fontSize: fontSize['2xl'],
      fontWeight: '600',
      color: main,
      ...lines(20, 28),
      ...space('xl', 'sm'),
    },
    heading4: {fontSize: fontSize.xl, fontWeight: '600', color: main, ...lines(18, 24), ...space('lg', 'sm')},
    heading5: {
      fontSize: fontSize.lg,
      fontWeight: '600',
      color: '$gray11',
      ...lines(16, 22),
      ...space('md', 'xs'),
    },
    heading6: {
      fontSize: fontSize.base,
      fontWeight: '600',
      color: '$gray11',
      ...lines(14, 20),
      ...space('sm', 'xs'),
      textTransform: 'uppercase',
      letterSpacing: 0.5,
    },
    paragraph: {fontSize: fontSize.base, color: main, ...lines(18, 22), marginBottom: 0},
    codeInline: {
      fontSize: fontSize.sm,
      fontWeight: '500',
      fontStyle: 'italic',
      color: main,
      backgroundColor: '$gray4',
      fontFamily: FONTS,
      borderRadius: 4,
    },
    codeBlock: {
      backgroundColor: 'transparent',
      marginTop: 0,
      marginBottom: 0,
      borderWidth: 0,
      borderRadius: 0,
      overflow: 'visible',
    },
    list,
    orderedList: list,
    listItem: {
      fontSize: fontSize.base,
      color: '$gray12',
      ...lines(18, 22),
      marginBottom: spacing.xs,
      flexShrink: 1,
    },
    blockquote: {
      fontStyle: 'italic',
      color: '$gray11',
      backgroundColor: '$blue2',
      marginTop: 4,
      marginBottom: 4,
      borderLeftWidth: 4,
      borderLeftColor: '$blue8',
      borderRadius: 8,
    },
    link: {fontWeight: '500', color: '$blue10', textDecorationLine: 'none'},
    table: {backgroundColor: palette.bg_1, marginTop: 4, marginBottom: 4, borderWidth: 0},
    tableHeader: {backgroundColor: palette.bg_1, borderWidth: 0},
    tableRow: {
      backgroundColor: palette.bg_1,
      flexDirection: 'row',
      borderBottomWidth: 1,
      borderBottomColor: '#f3f3f3',
    },
    tableHeaderCell: {
      ...cell,
      fontSize: 13,
      fontWeight: '600',
      textAlign: 'center',
      borderBottomColor: '#d9d9d9',
    },
    tableCell: {...cell, fontSize: 14, textAlign: 'left', borderBottomColor: '#f3f3f3'},
    hr: {backgroundColor: color, opacity: 0.25, height: 1, ...space('xl', 'xl')},
    strong: {fontWeight: '600', color: main},
    em: {fontStyle: 'italic', color: '$gray11'},
    image: space('md', 'md'),
  } as const;
}
