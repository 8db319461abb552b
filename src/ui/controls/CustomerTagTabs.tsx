import X from 'lucide-react-native/icons/x';
import {useEffect, useEffectEvent, useState, type ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '../ColorThemeProvider';
import {GeneralPressable} from '../GeneralPressable';
import {Sparkle} from '../icons';
import {MORE_MENU_SIZE, MoreMenu} from '../layers/MoreMenu';
import {FittingRow} from '../layout/FittingRow';
import {IconButton} from './IconButton';

export interface CustomerTagTab {
  key: string;
  label: string;
  /** Not read: among several tabs each can be closed, and a single one goes with its panel. */
  closable?: boolean;
  activeTextColor?: string;
  icon?: ReactNode;
  content: ReactNode;
}

export interface CustomerTagTabsProps<Tab extends CustomerTagTab> {
  tabs?: readonly Tab[] | null;
  defaultTabs?: readonly Tab[];
  activeKey?: string | null;
  defaultActiveKey?: string;
  onActiveKeyChange?: (key: string) => void;
  onTabsChange?: (tabs: Tab[]) => void;
  onCloseTab?: (tab: Tab) => void;
  /** The panel's own cross was pressed, or its last tab closed. */
  onClose?: () => void;
}

/** A strip of closable tabs over the content of the active one, which alone is mounted. */
export function CustomerTagTabs<Tab extends CustomerTagTab>(props: CustomerTagTabsProps<Tab>) {
  const {Colors} = useThemeContext();
  const [ownTabs, setOwnTabs] = useState(props.defaultTabs ?? []);
  const [ownKey, setOwnKey] = useState(props.defaultActiveKey);
  const tabs = props.tabs ?? ownTabs;
  const activeKey = props.activeKey ?? ownKey;
  const active = tabs.find(({key}) => key === activeKey) ?? tabs[0];

  function select(key: string) {
    setOwnKey(key);
    props.onActiveKeyChange?.(key);
  }

  function close(tab: Tab) {
    props.onCloseTab?.(tab);
    const others = tabs.filter(({key}) => key !== tab.key);
    if (!props.tabs) setOwnTabs(others);
    props.onTabsChange?.(others);
    if (tab.key === activeKey) {
      if (others[0]?.key) select(others[0].key);
      else setOwnKey(undefined);
    }
    if (others.length === 0) props.onClose?.();
  }

  const unreportedKey = activeKey === undefined ? tabs[0]?.key : undefined;
  const report = useEffectEvent((key: string) => props.onActiveKeyChange?.(key));
  useEffect(() => {
    if (unreportedKey) report(unreportedKey);
  }, [unreportedKey]);

  const chip = (tab: Tab, onUse?: () => void) => (
    <TabChip
      key={tab.key}
      tab={tab}
      isActive={tab === active}
      onSelect={() => {
        select(tab.key);
        onUse?.();
      }}
      onClose={() => {
        onUse?.();
        close(tab);
      }}
    />
  );

  return (
    <View style={styles.fill}>
      <View style={[styles.header, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
        {tabs.length === 1 && active ? (
          <View role="heading" style={styles.title}>
            <TabFace tab={active} color={Colors.TEXT_1} />
          </View>
        ) : (
          <FittingRow
            role="tablist"
            items={tabs}
            keyOf={({key}) => key}
            renderItem={tab => chip(tab)}
            // Other tabs make another menu, which begins closed.
            renderMore={others => (
              <MoreMenu label="更多标签页" key={tabs.map(({key}) => key).join()}>
                {closeMenu => others.map(tab => chip(tab, closeMenu))}
              </MoreMenu>
            )}
            moreWidth={MORE_MENU_SIZE}
            guessedWidth={120}
            gap={8}
          />
        )}
        <IconButton size={32} aria-label="关闭面板" onPress={props.onClose} style={styles.square}>
          <X size={16} color={Colors.TEXT_1} />
        </IconButton>
      </View>
      {/* By key, or two companies would share a reading place and an open dialog. */}
      <View key={active?.key} role="tabpanel" style={[styles.fill, {backgroundColor: Colors.BG_2}]}>
        {active?.content}
      </View>
    </View>
  );
}

function TabFace({tab, color, isBold}: {tab: CustomerTagTab; color: string; isBold?: boolean}) {
  return (
    <>
      <View>{tab.icon ?? <Sparkle size={20} />}</View>
      <Text numberOfLines={1} style={[styles.label, {color}, isBold && styles.bold]}>
        {tab.label}
      </Text>
    </>
  );
}

interface TabChipProps {
  tab: CustomerTagTab;
  isActive: boolean;
  onSelect: () => void;
  onClose: () => void;
}

function TabChip({tab, isActive, onSelect, onClose}: TabChipProps) {
  const {Colors} = useThemeContext();
  const frame = isActive
    ? {backgroundColor: Colors.BRAND_10, borderColor: 'rgba(252,131,188,0.2)'}
    : {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1};
  return (
    <View style={[styles.chip, frame]}>
      <GeneralPressable role="tab" aria-selected={isActive} onPress={onSelect} style={styles.face}>
        <TabFace
          tab={tab}
          color={isActive ? (tab.activeTextColor ?? Colors.BRAND_1) : Colors.TEXT_1}
          isBold={isActive}
        />
      </GeneralPressable>
      <GeneralPressable aria-label={`关闭 ${tab.label}`} onPress={onClose} style={styles.cross}>
        <X size={16} color={Colors.TEXT_1} />
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: {flex: 1},
  header: {
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingLeft: 16,
    paddingRight: 8,
    borderBottomWidth: 1,
  },
  title: {flex: 1, flexDirection: 'row', alignItems: 'center', gap: 4},
  label: {flexShrink: 1, fontSize: 14, lineHeight: 20},
  bold: {fontWeight: '600'},
  chip: {
    maxWidth: 168,
    height: 32,
    flexDirection: 'row',
    borderWidth: 1,
    borderRadius: 8,
    overflow: 'hidden',
  },
  face: {flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4, paddingLeft: 8, paddingRight: 2},
  cross: {width: 26, alignItems: 'center', justifyContent: 'center'},
  square: {borderRadius: 8},
});
