/** The colour theme under the names by which its own module goes. */
export {ColorThemeProvider as ThemeProvider, useThemeContext} from '@/ui/ColorThemeProvider';
