import ChevronDown from 'lucide-react-native/icons/chevron-down';
import {useState, type ReactNode} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {EmptyState} from '@/ui/states/EmptyState';
import {useIsCompact} from '@/ui/useIsCompact';
import {Choice, type Option} from '../parts/Choice';
import {Line} from '../parts/Line';
import {ALL, type Direction, type FilterValue, type useLedger} from './useLedger';

const EVERYTHING = {value: ALL, label: '全部'} as const;
const DIRECTIONS: Option<Direction>[] = [
  EVERYTHING,
  {value: 'income', label: '入账'},
  {value: 'expense', label: '消耗'},
];

export function OrgPointsDetailToolbar(toolbar: ReturnType<typeof useLedger>['toolbar']) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const refreshMembers = useOrgContext(org => org.refreshMembers);
  const count = <Line size={13} isMuted style={styles.count}>{`共 ${toolbar.totalCount} 条`}</Line>;
  return (
    <View style={styles.toolbar}>
      <View role="tablist" style={styles.tabs}>
        {DIRECTIONS.map(({value, label}) => (
          <Entry
            key={value}
            role="tab"
            label={label}
            isChosen={value === toolbar.selectedDirection}
            onPress={() => toolbar.onDirectionChange(value)}
          />
        ))}
      </View>
      {isCompact ? count : <View style={[styles.divider, {backgroundColor: Colors.BORDER_2}]} />}
      <View style={styles.selects}>
        <ToolbarSelect
          placeholder="筛选成员"
          value={toolbar.selectedMemberId}
          options={toolbar.memberOptions}
          onChange={toolbar.onMemberChange}
        >
          {toolbar.memberOptions.length === 0 && (
            <EmptyState phase={toolbar.membersPhase} text="暂无成员" onRetry={() => refreshMembers()} />
          )}
        </ToolbarSelect>
        <ToolbarSelect
          placeholder="筛选操作类型"
          value={toolbar.selectedBizType}
          options={toolbar.operationOptions}
          onChange={toolbar.onBizTypeChange}
        />
      </View>
      {!isCompact && count}
    </View>
  );
}

interface ToolbarSelectProps {
  /** Also the heading of the list. */
  placeholder: string;
  value: FilterValue;
  options: Option<FilterValue>[];
  onChange: (value: FilterValue) => void;
  /** Stands below the options. */
  children?: ReactNode;
}

function ToolbarSelect({placeholder, value, options, onChange, children}: ToolbarSelectProps) {
  const {Colors} = useThemeContext();
  const [visible, setVisible] = useState(false);

  const list = (
    <>
      <Line size={12} isMuted style={styles.heading}>
        {placeholder}
      </Line>
      <ScrollView aria-label={placeholder} contentContainerStyle={styles.entries}>
        {[EVERYTHING, ...options].map(option => (
          <Entry
            key={option.value}
            role="option"
            label={option.label}
            isChosen={option.value === value}
            onPress={() => {
              onChange(option.value);
              setVisible(false);
            }}
          />
        ))}
        {children}
      </ScrollView>
    </>
  );

  return (
    <GeneralPopover
      visible={visible}
      onOpenChange={setVisible}
      placement="bottom-start"
      offset={4}
      content={list}
      contentStyle={[styles.list, {borderColor: Colors.BORDER_1, backgroundColor: Colors.BG_1}]}
    >
      <GeneralPressable
        aria-expanded={visible}
        onPress={() => setVisible(!visible)}
        style={[styles.trigger, {borderColor: Colors.BORDER_2}]}
      >
        <Line numberOfLines={1} color={value === ALL ? Colors.TEXT_3 : Colors.TEXT_1}>
          {options.find(option => option.value === value)?.label ?? placeholder}
        </Line>
        <ChevronDown size={14} color={Colors.TEXT_3} style={styles.chevron} />
      </GeneralPressable>
    </GeneralPopover>
  );
}

function Entry(choice: {role: 'tab' | 'option'; label: string; isChosen: boolean; onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <Choice
      {...choice}
      textColor={choice.isChosen ? Colors.BRAND_1 : Colors.TEXT_1}
      style={[styles.entry, choice.isChosen && {backgroundColor: Colors.BRAND_10}]}
    />
  );
}

const styles = StyleSheet.create({
  toolbar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 16,
    rowGap: 8,
    paddingTop: 4,
  },
  tabs: {flexDirection: 'row', gap: 4},
  divider: {width: 1, height: 16},
  selects: {flexDirection: 'row', gap: 16},
  count: {marginLeft: 'auto'},
  entry: {height: 36, paddingHorizontal: 14, borderRadius: 8},
  trigger: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 8,
    width: 144,
    height: 36,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 10,
  },
  chevron: {flexShrink: 0},
  list: {
    width: 240,
    maxHeight: 360,
    borderWidth: 1,
    borderRadius: 12,
    boxShadow: '0 8px 24px rgba(45, 54, 68, 0.12)',
  },
  heading: {paddingHorizontal: 20, paddingTop: 12},
  entries: {padding: 6, gap: 2},
});
