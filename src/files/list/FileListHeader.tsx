import {Search} from 'lucide-react-native';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader, TAB_HEADER_HEIGHT} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {SearchRow} from '@/ui/controls/SearchRow';
import {font, ms} from '@/ui/tokens';
import type {FileGrouping} from './useShownFiles';

const GROUPINGS: readonly {value: FileGrouping; label: string}[] = [
  {value: 'none', label: '不分组'},
  {value: 'company', label: '按公司分组'},
  {value: 'ungrouped', label: '仅显示未分组'},
];

interface FileListHeaderProps {
  /** Undefined while nothing is searched for. */
  query: string | undefined;
  onSearch: (query: string | undefined) => void;
  grouping: FileGrouping;
  onGroup: (grouping: FileGrouping) => void;
}

/** The title, or while searching the search field with the choice of groups. */
export function FileListHeader({query, onSearch, grouping, onGroup}: FileListHeaderProps) {
  const {Colors} = useThemeContext();
  if (query === undefined) {
    return (
      <GeneralMobileHeader
        title="文件"
        titleStyle={styles.title}
        showBackButton={false}
        blurIntensity={999}
        minHeight={TAB_HEADER_HEIGHT}
        rightActions={
          <GeneralPressable aria-label="搜索" onPress={() => onSearch('')} style={styles.button}>
            <Search size={ms(22)} color={Colors.TEXT_1} />
          </GeneralPressable>
        }
      />
    );
  }
  return (
    <>
      <GeneralMobileHeader
        blurIntensity={999}
        minHeight={TAB_HEADER_HEIGHT}
        customContent={
          <SearchRow query={query} onSearch={onSearch} label="搜索文件" placeholder="搜索文件名、类型..." />
        }
      />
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
              <Text numberOfLines={1} style={[styles.label, {color: isChosen ? '#ffffff' : Colors.TEXT_1}]}>
                {label}
              </Text>
            </GeneralPressable>
          );
        })}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  title: {fontWeight: 'bold'},
  button: {width: 44, height: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 22},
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
