export const LEGACY_COLORS = {
  background: {primary: '#f97316', secondary: '#fb923c', card: '#ffffff', disabled: '#9ca3af'},
  text: {primary: '#000000', secondary: '#6b7280', muted: '#6b7280', white: '#ffffff', error: '#ef4444'},
  border: {light: '#d1d5db', medium: '#e5e7eb'},
  accent: {primary: '#f97316', hover: '#ea580c', link: '#f97316'},
} as const;

const {background, text, border, accent} = LEGACY_COLORS;

/** Styles in web properties. */
export const LEGACY_STYLES = {
  backgroundGradient: {
    backgroundColor: background.primary,
    backgroundImage: `linear-gradient(to bottom, ${background.primary}, ${background.secondary})`,
  },
  card: {backgroundColor: background.card, color: text.primary, border: `1px solid ${border.medium}`},
  primaryButton: {backgroundColor: accent.primary, color: text.white, borderRadius: 8, border: 'none'},
  outlineButton: {
    backgroundColor: background.card,
    color: accent.primary,
    border: `2px solid ${accent.primary}`,
  },
  checkbox: {backgroundColor: background.card, border: `2px solid ${border.light}`, cursor: 'pointer'},
  disabledButton: {backgroundColor: background.disabled, color: text.white},
} as const;

interface Styled {
  className?: string;
  style?: object;
}

export const createConditionalClassName = (first: string, second: string, condition: boolean): string =>
  condition ? first : second;

export function createConditionalStyles(first: Styled, second: Styled, condition: boolean): Required<Styled> {
  const {className = '', style = {}} = condition ? first : second;
  return {className, style};
}

export const mergeLegacyStyles = <Base extends object>(
  base: Base,
  extra: object,
  condition: boolean,
): Base => (condition ? {...base, ...extra} : base);
