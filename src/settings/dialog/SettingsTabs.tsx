import type {LucideIcon} from 'lucide-react-native';
import Info from 'lucide-react-native/icons/info';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import UserRound from 'lucide-react-native/icons/user-round';
import {StyleSheet, Text, View} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ReleaseDot} from '../ReleaseDot';

export type SettingsTab = 'profile' | 'security' | 'about';

const TABS: [tab: SettingsTab, label: string, icon: LucideIcon][] = [
  ['profile', '个人资料', UserRound],
  ['security', '账号与安全', LockKeyhole],
  ['about', '关于Tessaly', Info],
];

interface SettingsTabsProps {
  selected: SettingsTab;
  onSelect: (tab: SettingsTab) => void;
  /** Above the view, in a window that has no room beside it. */
  isRow: boolean;
}

export function SettingsTabs({selected, onSelect, isRow}: SettingsTabsProps) {
  const {Colors} = useThemeContext();
  // A web site has no installed version to tell about.
  const tabs = TABS.filter(([tab]) => tab !== 'about' || !isPureWeb());
  return (
    <View
      role="tablist"
      style={[
        isRow ? styles.row : styles.column,
        {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1},
      ]}
    >
      {tabs.map(([tab, label, Icon]) => {
        const isSelected = tab === selected;
        const color = isSelected ? Colors.BRAND_1 : Colors.TEXT_1;
        return (
          <GeneralPressable
            key={tab}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(tab)}
            style={[styles.tab, isSelected && {backgroundColor: Colors.BRAND_10}]}
          >
            <Icon size={20} color={color} strokeWidth={1.8} />
            <Text style={[styles.label, {color, fontWeight: isSelected ? '700' : '500'}]}>{label}</Text>
            {tab === 'about' && <ReleaseDot />}
          </GeneralPressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {width: 200, paddingHorizontal: 12, paddingVertical: 28, gap: 4, borderRightWidth: 1},
  row: {flexDirection: 'row', flexWrap: 'wrap', padding: 12, gap: 4, borderBottomWidth: 1},
  tab: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 10,
  },
  label: {fontSize: 14, lineHeight: 20},
});
