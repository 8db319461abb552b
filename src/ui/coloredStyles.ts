import {oncePer} from '@/core/oncePer';
import {useThemeContext, type ThemeColors} from './ColorThemeProvider';

/**
 * Makes the hook for a style sheet that has the theme's colours in it. For the rows of long lists: a colour that
 * is put beside a sheet's style is worked out anew for every view.
 */
export function createColoredStyles<Styles extends object>(create: (Colors: ThemeColors) => Styles) {
  const stylesOf = oncePer(create);
  return function useStyles(): Styles {
    return stylesOf(useThemeContext().Colors);
  };
}
