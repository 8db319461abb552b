import type {ReactNode} from 'react';
import {StyleSheet, Text, type LayoutRectangle} from 'react-native';
import type {ProspectTag} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Building04} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {Divider} from '../Divider';
import {TagColourBar} from './TagPicker';
import {getTagPillAppearance} from './tagRules';

export interface TagFilter {
  /** Null shows every company. */
  activeFilterTagId: number | null;
  onSelectFilter: (tagId: number | null) => void;
  onChipLayout?: (tagId: number | null, box: LayoutRectangle) => void;
}

/** The chips that always show: all companies and the tags of the system, with the line behind them. */
export function FixedChips({
  systemTags,
  activeFilterTagId,
  onSelectFilter,
  onChipLayout,
}: TagFilter & {systemTags: ProspectTag[]}) {
  const {Colors} = useThemeContext();
  const isAll = activeFilterTagId === null;
  return (
    <>
      <Chip
        name="全部潜客"
        icon={<Building04 size={20} color={isAll ? Colors.BRAND_1 : Colors.TEXT_1} />}
        isActive={isAll}
        isBold
        onPress={() => onSelectFilter(null)}
        onLayout={box => onChipLayout?.(null, box)}
      />
      {systemTags.map(tag => (
        <Chip
          key={tag.id}
          name={tag.name}
          icon={<TagColourBar tag={tag} />}
          isActive={tag.id === activeFilterTagId}
          activeLook={getTagPillAppearance(tag, Colors)}
          onPress={() => onSelectFilter(tag.id)}
          onLayout={box => onChipLayout?.(tag.id, box)}
        />
      ))}
      <Divider />
    </>
  );
}

export function CustomChip({
  tag,
  activeFilterTagId,
  onSelectFilter,
  onChipLayout,
}: TagFilter & {tag: ProspectTag}) {
  const isActive = tag.id === activeFilterTagId;
  return (
    <Chip
      name={tag.name}
      isActive={isActive}
      isBold={isActive}
      onPress={() => onSelectFilter(tag.id)}
      onLayout={box => onChipLayout?.(tag.id, box)}
    />
  );
}

interface ChipProps {
  name: string;
  icon?: ReactNode;
  isActive: boolean;
  /** The brand's colours when absent. */
  activeLook?: {backgroundColor: string; color: string};
  isBold?: boolean;
  onPress: () => void;
  onLayout: (box: LayoutRectangle) => void;
}

function Chip({name, icon, isActive, activeLook, isBold = false, onPress, onLayout}: ChipProps) {
  const {Colors} = useThemeContext();
  const look = activeLook ?? {backgroundColor: Colors.BRAND_10, color: Colors.BRAND_1};
  return (
    <GeneralPressable
      aria-pressed={isActive}
      hoverType="opacity"
      hitSlop={{top: 5, bottom: 5}}
      onPress={onPress}
      onLayout={({nativeEvent}) => onLayout(nativeEvent.layout)}
      style={[styles.chip, !icon && styles.plain, isActive && {backgroundColor: look.backgroundColor}]}
    >
      {icon}
      <Text
        numberOfLines={1}
        style={[styles.name, isBold && styles.bold, {color: isActive ? look.color : Colors.TEXT_1}]}
      >
        {name}
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 0,
    gap: ms(6),
    height: ms(34),
    paddingHorizontal: ms(8),
    borderRadius: ms(8),
  },
  plain: {maxWidth: 160},
  name: {flexShrink: 1, maxWidth: 144, fontSize: 14, lineHeight: 20, fontWeight: '400'},
  bold: {fontWeight: '600'},
});
