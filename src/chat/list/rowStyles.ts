import {StyleSheet} from 'react-native';
import {font, ms} from '@/ui/tokens';

/** What all rows of the chat list have in common. */
export const rowStyles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(12),
    minHeight: ms(72),
    paddingHorizontal: ms(16),
    paddingVertical: ms(12),
  },
  texts: {flex: 1, minWidth: 0, gap: ms(4)},
  // Names from the right to the left, too, begin beside the picture.
  name: {fontSize: font.base, lineHeight: ms(22), fontWeight: '500', textAlign: 'left'},
});
