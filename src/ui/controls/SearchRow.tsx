import Search from 'lucide-react-native/icons/search';
import {StyleSheet, Text, TextInput, View} from 'react-native';
import {noteUserAct} from '@/core/userMoves';
import {keepFocus} from '@/device/repairs/keepFocus';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {font, ms, NO_OUTLINE} from '../tokens';
import {IconButton} from './IconButton';

interface SearchRowProps {
  query: string;
  /** Undefined ends the search. */
  onSearch: (query: string | undefined) => void;
  label: string;
  placeholder: string;
}

/** Takes the place of a list's title while the user searches in it. */
export function SearchRow({query, onSearch, label, placeholder}: SearchRowProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.row}>
      <View style={[styles.field, {backgroundColor: Colors.BG_3}]}>
        <Search size={ms(16)} color={Colors.TEXT_2} />
        <TextInput
          aria-label={label}
          autoFocus
          value={query}
          onChangeText={text => {
            noteUserAct();
            onSearch(text);
          }}
          placeholder={placeholder}
          placeholderTextColor={Colors.TEXT_2}
          returnKeyType="search"
          style={[styles.input, {color: Colors.TEXT_1}]}
        />
        {query !== '' && (
          <IconButton {...keepFocus} aria-label="清空" onPress={() => onSearch('')}>
            <Text style={[styles.cross, {color: Colors.TEXT_2}]}>✕</Text>
          </IconButton>
        )}
      </View>
      <GeneralPressable hoverType="opacity" onPress={() => onSearch(undefined)} style={styles.cancel}>
        <Text style={[styles.cancelText, {color: Colors.TEXT_1}]}>取消</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flex: 1, flexDirection: 'row', alignItems: 'center', gap: ms(4)},
  field: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(8),
    height: 44,
    paddingLeft: ms(14),
    borderRadius: 22,
  },
  input: {
    flex: 1,
    minWidth: 0,
    height: 44,
    padding: 0,
    fontSize: font.sm,
    ...NO_OUTLINE,
  },
  cross: {fontSize: font.sm, lineHeight: ms(20)},
  cancel: {
    minWidth: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: ms(4),
  },
  cancelText: {fontSize: font.sm, lineHeight: ms(20)},
});
