import {Figtree_700Bold} from '@expo-google-fonts/figtree/700Bold';
import {useFonts} from 'expo-font';

/**
 * True once the typeface "Figtree" is there. The screen before the one that needs it asks too, so that no text
 * changes in sight.
 */
export function useFigtree(): boolean {
  const [isLoaded] = useFonts({Figtree: Figtree_700Bold});
  return isLoaded;
}
