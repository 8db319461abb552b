import {ScrollView, StyleSheet, Text, View} from 'react-native';
import type {ProspectTag} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';
import {TickBox} from '../TickBox';
import {NoTags} from './NoTags';
import {hexColorToRgba, isSystemTag} from './tagRules';

interface TagPickerProps {
  tags: readonly ProspectTag[];
  selectedIds: ReadonlySet<number>;
  onChange: (selectedIds: ReadonlySet<number>) => void;
  maxHeight: number;
}

export function TagPicker({tags, selectedIds, onChange, maxHeight}: TagPickerProps) {
  const {Colors} = useThemeContext();
  function toggle(id: number) {
    const next = new Set(selectedIds);
    if (!next.delete(id)) next.add(id);
    onChange(next);
  }
  return (
    <ScrollView
      nestedScrollEnabled
      style={[styles.list, {maxHeight, backgroundColor: Colors.BG_2}]}
      contentContainerStyle={styles.content}
    >
      {tags.length === 0 && <NoTags />}
      {tags.map(tag => {
        const isChecked = selectedIds.has(tag.id);
        return (
          <GeneralPressable
            key={tag.id}
            role="checkbox"
            aria-checked={isChecked}
            onPress={() => toggle(tag.id)}
            style={styles.row}
          >
            <TickBox isTicked={isChecked} size={18} />
            {isSystemTag(tag) && <TagColourBar tag={tag} />}
            <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
              {tag.name}
            </Text>
          </GeneralPressable>
        );
      })}
    </ScrollView>
  );
}

/** Marks a tag of the system. */
export function TagColourBar({tag}: {tag: ProspectTag}) {
  const {Colors} = useThemeContext();
  const stored = tag.color?.trim() ?? '';
  // A hex colour may come without its hash, which no screen toolkit reads.
  const backgroundColor = hexColorToRgba(stored, 1) ?? (stored || Colors.TEXT_3);
  return <View style={[styles.colour, {backgroundColor}]} />;
}

const styles = StyleSheet.create({
  list: {borderRadius: ms(12)},
  content: {padding: ms(4)},
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(10),
    minHeight: ms(44),
    paddingHorizontal: ms(12),
    borderRadius: ms(8),
  },
  colour: {width: 4, height: 14, borderRadius: 2},
  name: {flex: 1, fontSize: ms(15), lineHeight: ms(22)},
});
