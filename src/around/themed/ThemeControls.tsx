import type {CSSProperties, ReactNode} from 'react';

export interface ThemeToggleProps {
  onPress?: () => void;
  children?: ReactNode;
  style?: CSSProperties;
}

export interface ThemeModeSelectorProps {
  style?: CSSProperties;
  showSystem?: boolean;
}

/** The web pages' controls for switching the theme. The phone shows neither. For code around the app. */
export function ThemeToggle(_props: ThemeToggleProps): ReactNode {
  return null;
}

export function ThemeModeSelector(_props: ThemeModeSelectorProps): ReactNode {
  return null;
}
