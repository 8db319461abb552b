import {useMemo, type ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Building04} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {getTagPillAppearance, partitionTags, sortTagsForDisplay} from './tagRules';
import {TagColourBar} from './TagPicker';
import type {ProspectTag} from '@/state/customers/types';

interface CustomerProspectTagBarProps {
  tags: ProspectTag[];
  /** Null shows every company. */
  activeFilterTagId: number | null;
  onSelectFilter: (tagId: number | null) => void;
  /** Stands before the chips and does not scroll with them. */
  leadingSlot?: ReactNode;
}

/** Chooses the tag whose companies are listed. */
export function CustomerProspectTagBar({
  tags,
  activeFilterTagId,
  onSelectFilter,
  leadingSlot,
}: CustomerProspectTagBarProps) {
  const {Colors} = useThemeContext();
  const {systemTags, customTags} = useMemo(() => partitionTags(sortTagsForDisplay(tags)), [tags]);
  const brand = {backgroundColor: Colors.BRAND_10, color: Colors.BRAND_1};
  const isAll = activeFilterTagId === null;

  return (
    <View style={styles.bar}>
      {leadingSlot && (
        <>
          <View style={styles.leading}>{leadingSlot}</View>
          <Divider />
        </>
      )}
      <ScrollView
        horizontal
        nestedScrollEnabled
        showsHorizontalScrollIndicator={false}
        style={styles.scroller}
        contentContainerStyle={[styles.chips, !!leadingSlot && styles.afterLeading]}
      >
        <Chip
          name="全部潜客"
          icon={<Building04 size={20} color={isAll ? Colors.BRAND_1 : Colors.TEXT_1} />}
          isActive={isAll}
          activeLook={brand}
          isBold
          onPress={() => onSelectFilter(null)}
        />
        {systemTags.map(tag => (
          <Chip
            key={tag.id}
            name={tag.name}
            icon={<TagColourBar tag={tag} />}
            isActive={tag.id === activeFilterTagId}
            activeLook={getTagPillAppearance(tag, Colors)}
            onPress={() => onSelectFilter(tag.id)}
          />
        ))}
        <Divider />
        {customTags.map(tag => (
          <Chip
            key={tag.id}
            name={tag.name}
            isActive={tag.id === activeFilterTagId}
            activeLook={brand}
            isBold={tag.id === activeFilterTagId}
            onPress={() => onSelectFilter(tag.id)}
          />
        ))}
      </ScrollView>
    </View>
  );
}

interface ChipProps {
  name: string;
  icon?: ReactNode;
  isActive: boolean;
  activeLook: {backgroundColor: string; color: string};
  isBold?: boolean;
  onPress: () => void;
}

function Chip({name, icon, isActive, activeLook, isBold = false, onPress}: ChipProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      aria-pressed={isActive}
      hoverType="opacity"
      hitSlop={{top: 5, bottom: 5}}
      onPress={onPress}
      style={[styles.chip, !icon && styles.plain, isActive && {backgroundColor: activeLook.backgroundColor}]}
    >
      {icon}
      <Text
        numberOfLines={1}
        style={[styles.name, isBold && styles.bold, {color: isActive ? activeLook.color : Colors.TEXT_1}]}
      >
        {name}
      </Text>
    </GeneralPressable>
  );
}

function Divider() {
  const {Colors} = useThemeContext();
  return <View style={[styles.divider, {backgroundColor: Colors.BORDER_1}]} />;
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    width: '100%',
    overflow: 'hidden',
    paddingVertical: ms(4),
  },
  leading: {flexShrink: 0, paddingLeft: ms(12)},
  scroller: {flexGrow: 1, flexShrink: 1, minWidth: 0},
  chips: {alignItems: 'center', gap: 8, paddingHorizontal: ms(12)},
  afterLeading: {paddingLeft: 0},
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    gap: ms(6),
    height: ms(34),
    paddingHorizontal: ms(10),
    borderRadius: ms(8),
  },
  plain: {maxWidth: 160},
  name: {flexShrink: 1, maxWidth: 144, fontSize: 14, lineHeight: 20, fontWeight: '400'},
  bold: {fontWeight: '600'},
  divider: {width: 1, height: 14},
});
