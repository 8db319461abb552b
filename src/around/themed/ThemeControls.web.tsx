import type {CSSProperties} from 'react';
import type {ThemeModeSelectorProps, ThemeToggleProps} from './ThemeControls';
import {useTheme} from '@/ui/themed/ThemeProvider';
import type {ThemeMode} from '@/ui/themed/themes';

const button: CSSProperties = {
  padding: '8px 12px',
  borderRadius: '6px',
  border: 'none',
  cursor: 'pointer',
  background: 'transparent',
};

/** For code around the app. */
export function ThemeToggle({onPress, children, style}: ThemeToggleProps) {
  const {isDark, toggleMode} = useTheme();
  const toggle = () => {
    toggleMode();
    onPress?.();
  };
  return (
    <button
      type="button"
      aria-label={`切换到${isDark ? '亮色' : '暗色'}主题`}
      style={{...button, ...style}}
      onClick={toggle}
    >
      {children ?? (isDark ? '🌞' : '🌙')}
    </button>
  );
}

const MODES: {mode: ThemeMode; label: string; icon: string}[] = [
  {mode: 'light', label: '亮色', icon: '🌞'},
  {mode: 'dark', label: '暗色', icon: '🌙'},
  {mode: 'system', label: '跟随系统', icon: '💻'},
];

export function ThemeModeSelector({style, showSystem = true}: ThemeModeSelectorProps) {
  const {mode: selected, setMode} = useTheme();
  return (
    <div style={style}>
      {MODES.filter(({mode}) => showSystem || mode !== 'system').map(({mode, label, icon}) => {
        const isSelected = mode === selected;
        return (
          <button
            key={mode}
            type="button"
            aria-pressed={isSelected}
            style={{
              ...button,
              fontSize: '14px',
              fontWeight: '500',
              marginRight: '8px',
              background: isSelected ? '#f97316' : 'transparent',
              color: isSelected ? '#ffffff' : '#374151',
            }}
            onClick={() => setMode(mode)}
          >
            <span style={{marginRight: '8px'}}>{icon}</span>
            {label}
          </button>
        );
      })}
    </div>
  );
}
