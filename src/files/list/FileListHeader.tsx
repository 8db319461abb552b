import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ListHeader, SearchButton, type ListSearch} from '@/ui/layout/ListHeader';
import {font, ms, palette} from '@/ui/tokens';
import type {FileGrouping} from './useShownFiles';

const GROUPINGS: readonly {value: FileGrouping; label: string}[] = [
  {value: 'none', label: '不分组'},
  {value: 'company', label: '按公司分组'},
  {value: 'ungrouped', label: '仅显示未分组'},
];

interface FileListHeaderProps extends ListSearch {
  grouping: FileGrouping;
  onGroup: (grouping: FileGrouping) => void;
}

/** The title, or while searching the search field with the choice of groups. */
export function FileListHeader({query, onSearch, grouping, onGroup}: FileListHeaderProps) {
  const {Colors} = useThemeContext();
  return (
    <>
      <ListHeader
        title="文件"
        query={query}
        onSearch={onSearch}
        label="搜索文件"
        placeholder="搜索文件名、类型..."
        rightActions={<SearchButton onSearch={onSearch} />}
      />
      {query !== undefined && (
        <View role="radiogroup" aria-label="分组" style={styles.groupings}>
          {GROUPINGS.map(({value, label}) => {
            const isChosen = value === grouping;
            return (
              <GeneralPressable
                key={value}
                role="radio"
                aria-checked={isChosen}
                hoverType="opacity"
                hitSlop={4}
                onPress={() => onGroup(value)}
                style={[styles.grouping, {backgroundColor: isChosen ? Colors.BRAND_1 : Colors.BG_3}]}
              >
                <Text
                  numberOfLines={1}
                  style={[styles.label, {color: isChosen ? palette.white : Colors.TEXT_1}]}
                >
                  {label}
                </Text>
              </GeneralPressable>
            );
          })}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  groupings: {flexDirection: 'row', gap: ms(8), paddingHorizontal: ms(16), paddingVertical: ms(8)},
  grouping: {
    flexShrink: 1,
    minHeight: 36,
    justifyContent: 'center',
    paddingHorizontal: ms(14),
    borderRadius: 18,
  },
  label: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
});
