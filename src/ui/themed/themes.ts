import {borderRadius, colors, shadows, spacing, typography, zIndex} from '../designTokens';

export type ThemeMode = 'light' | 'dark' | 'system';

const {neutral, primary, semantic} = colors;

const shared = {
  chart: colors.chart,
  semantic: {
    success: {100: semantic.success[100], 600: semantic.success[600]},
    error: {100: semantic.error[100], 600: semantic.error[600]},
  },
  primary: primary[500],
  primaryForeground: neutral[0],
  destructive: semantic.error[500],
  destructiveForeground: neutral[0],
  ring: primary[500],
};

const lightColors = {
  ...shared,
  background: neutral[0],
  foreground: neutral[950],
  card: neutral[0],
  cardForeground: neutral[950],
  popover: neutral[0],
  popoverForeground: neutral[950],
  secondary: neutral[100],
  secondaryForeground: neutral[950],
  muted: neutral[100],
  mutedForeground: neutral[500],
  accent: neutral[100],
  accentForeground: neutral[950],
  border: neutral[200],
  input: neutral[200],
  sidebar: {
    background: primary[500],
    foreground: neutral[0],
    primary: primary[600],
    primaryForeground: neutral[0],
    accent: primary[400],
    accentForeground: neutral[0],
    border: primary[600],
    ring: primary[500],
  },
};

/** The same roles, each with any colour. */
type Roles<T> = {readonly [Key in keyof T]: T[Key] extends string ? string : Roles<T[Key]>};

type ThemeColorRoles = Roles<typeof lightColors>;

const darkColors: ThemeColorRoles = {
  ...shared,
  background: neutral[950],
  foreground: neutral[50],
  card: neutral[950],
  cardForeground: neutral[50],
  popover: neutral[900],
  popoverForeground: neutral[50],
  secondary: neutral[50],
  secondaryForeground: neutral[950],
  muted: neutral[800],
  mutedForeground: neutral[400],
  accent: neutral[800],
  accentForeground: neutral[50],
  border: neutral[700],
  input: neutral[700],
  sidebar: {
    background: neutral[900],
    foreground: neutral[50],
    primary: primary[600],
    primaryForeground: neutral[0],
    accent: neutral[800],
    accentForeground: neutral[50],
    border: neutral[700],
    ring: primary[500],
  },
};

const sizes = {spacing, typography, borderRadius, shadows, zIndex};

export type ThemeRecord = typeof sizes & {readonly mode: 'light' | 'dark'; readonly colors: ThemeColorRoles};

export const lightTheme: ThemeRecord = {mode: 'light', colors: lightColors, ...sizes};
export const darkTheme: ThemeRecord = {mode: 'dark', colors: darkColors, ...sizes};
export const defaultTheme = lightTheme;
