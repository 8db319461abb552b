import {darkTheme, lightTheme, type ThemeMode, type ThemeRecord} from './themes';

type ThemeListener = (theme: ThemeRecord) => void;

/** Holds the current theme record for all providers, for as long as the app runs. */
export class ThemeManager {
  private readonly listeners = new Set<ThemeListener>();
  private currentTheme = this.loadTheme();

  getTheme() {
    return this.currentTheme;
  }

  setThemeMode(mode: ThemeMode) {
    this.currentTheme = this.createThemeFromMode(mode);
    this.saveTheme();
    this.notifyListeners();
  }

  toggleTheme() {
    this.setThemeMode(this.currentTheme.mode === 'light' ? 'dark' : 'light');
  }

  subscribe(listener: ThemeListener) {
    this.listeners.add(listener);
    return () => {
      this.listeners.delete(listener);
    };
  }

  /** "system" is light: the device's own setting is not asked. */
  createThemeFromMode(mode: ThemeMode) {
    return mode === 'dark' ? darkTheme : lightTheme;
  }

  /** Every start is light; nothing is kept on the device. */
  loadTheme() {
    return lightTheme;
  }

  saveTheme() {
    console.log('Theme saved:', this.currentTheme.mode);
  }

  notifyListeners() {
    for (const listener of this.listeners) listener(this.currentTheme);
  }
}

export const themeManager = new ThemeManager();
