import {createContext, useCallback, useContext, useMemo, useState, type PropsWithChildren} from 'react';
import {colorToken, designedColor, type ColorTokenKey, type DesignedColorKey, type ThemeName} from './tokens';

/** The palette under upper-case names. Six of them have no value under the dark theme. */
export type ThemeColors = Readonly<Record<Uppercase<DesignedColorKey>, string>>;

export interface ColorThemeContext {
  theme: ThemeName;
  setTheme: (theme: ThemeName) => void;
  toggleTheme: () => void;
  /** The semantic colour for the current theme, or '' for an unknown key. */
  getColor: (key: ColorTokenKey | (string & {})) => string;
  /** The palette colour for the current theme, or '' for an unknown key. */
  getDesignedColor: (key: DesignedColorKey | (string & {})) => string;
  Colors: ThemeColors;
}

type ColorTable = Readonly<Record<string, string | undefined>>;

// Own keys only: a colour named "constructor" is as unknown as any other.
function pick(table: ColorTable, key: string) {
  return Object.hasOwn(table, key) ? (table[key] ?? '') : '';
}

function namedColors(theme: ThemeName) {
  const table: ColorTable = designedColor[theme] ?? designedColor.light;
  return Object.fromEntries(
    Object.keys(designedColor.light).map(key => [key.toUpperCase(), table[key]]),
  ) as ThemeColors;
}

const ThemeContext = createContext<ColorThemeContext | null>(null);

export function ColorThemeProvider({
  defaultTheme = 'light',
  children,
}: PropsWithChildren<{defaultTheme?: ThemeName}>) {
  const [theme, setTheme] = useState<ThemeName>(defaultTheme);
  const toggleTheme = useCallback(() => setTheme(now => (now === 'light' ? 'dark' : 'light')), []);
  const value = useMemo<ColorThemeContext>(
    () => ({
      theme,
      setTheme,
      toggleTheme,
      getColor: key => pick(colorToken[theme] ?? colorToken.light, key),
      getDesignedColor: key => pick(designedColor[theme] ?? designedColor.light, key),
      Colors: namedColors(theme),
    }),
    [theme, toggleTheme],
  );
  return <ThemeContext.Provider value={value}>{children}</ThemeContext.Provider>;
}

export function useThemeContext(): ColorThemeContext {
  const value = useContext(ThemeContext);
  if (!value) throw new Error('useThemeContext must be used within a ThemeProvider');
  return value;
}
