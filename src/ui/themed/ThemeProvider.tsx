import {createContext, useContext, useEffect, useState, type PropsWithChildren, type ReactNode} from 'react';
import {themeManager} from './ThemeManager';
import {defaultTheme, type ThemeMode, type ThemeRecord} from './themes';

export interface ThemeModeContext {
  theme: ThemeRecord;
  mode: ThemeMode;
  setMode: (mode: ThemeMode) => void;
  toggleMode: () => void;
  isDark: boolean;
  isLight: boolean;
  isSystem: boolean;
}

const Context = createContext<ThemeModeContext | null>(null);

const nothing = () => {};

const WITHOUT_PROVIDER: ThemeModeContext = {
  theme: defaultTheme,
  mode: 'light',
  setMode: nothing,
  toggleMode: nothing,
  isDark: false,
  isLight: true,
  isSystem: false,
};

export function ThemeProvider({enableSystem = true, children}: PropsWithChildren<{enableSystem?: boolean}>) {
  const [{theme, mode}, setState] = useState<{theme: ThemeRecord; mode: ThemeMode}>(() => {
    const theme = themeManager.getTheme();
    return {theme, mode: theme.mode};
  });
  useEffect(() => themeManager.subscribe(theme => setState({theme, mode: theme.mode})), []);

  const setMode = (next: ThemeMode) => {
    if (next === 'system' && !enableSystem) return;
    themeManager.setThemeMode(next);
    // The manager knows records only. That this one was asked for as "system" is known here.
    setState(now => ({...now, mode: next}));
  };

  const value: ThemeModeContext = {
    theme,
    mode,
    setMode,
    toggleMode: () => setMode(mode === 'light' ? 'dark' : 'light'),
    isDark: theme.mode === 'dark',
    isLight: theme.mode === 'light',
    isSystem: mode === 'system',
  };
  return <Context.Provider value={value}>{children}</Context.Provider>;
}

export function useTheme(): ThemeModeContext {
  const value = useContext(Context);
  if (!value) throw new Error('useTheme must be used within a ThemeProvider');
  return value;
}

/** For components that are drawn with or without a provider: without one they are light. */
export function useSafeTheme(): ThemeModeContext {
  return useContext(Context) ?? WITHOUT_PROVIDER;
}

/** For code around the app. */
export function ThemedComponent({children}: {children: (theme: ThemeRecord) => ReactNode}) {
  return children(useTheme().theme);
}
