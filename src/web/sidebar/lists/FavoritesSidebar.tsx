import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import {memo, useEffect, useEffectEvent, useRef} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {idOf} from '@/core/ids';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {EmptyState} from '@/ui/states/EmptyState';
import type {AreaId} from '../../areas';
import {PanelButton} from '../PanelButton';
import {RowList} from './RowList';
import type {AreaList, Favorite} from './useAreaLists';

const TABS = [
  {id: 'chat', label: '对话', route: ROUTES.CHAT},
  {id: 'file', label: '文件', route: ROUTES.FILE},
] as const;
type Tab = (typeof TABS)[number];

const ROW_HEIGHT = 42;
const rowHeight = () => ROW_HEIGHT;

interface FavoritesSidebarProps extends AreaList<Favorite> {
  activeMainNav: AreaId;
  setActiveMainNav: (area: AreaId) => void;
}

/** Takes the whole sidebar's place while the favourites are looked at. Its tab is the active area. */
export function FavoritesSidebar({
  activeMainNav,
  setActiveMainNav,
  filteredItems,
  currentPageData: {selectedItem, onItemSelect},
}: FavoritesSidebarProps) {
  const {Colors} = useThemeContext();
  const navigate = useSimpleNavigation(router => router.navigate);
  const setIsFavoriteMode = useNavigationContext(workspace => workspace.setIsFavoriteMode);
  const activeTab = activeMainNav === 'file' ? TABS[1] : TABS[0];
  const ofFiles = activeTab.id === 'file';
  const phase = useNavigationContext(({filesPhase, favoriteGroupsPhase}) =>
    ofFiles ? filesPhase : favoriteGroupsPhase,
  );
  const refresh = useNavigationContext(({refreshFiles, refreshFavoriteGroups}) =>
    ofFiles ? refreshFiles : refreshFavoriteGroups,
  );

  function open({id, route}: Tab) {
    if (id === activeMainNav) return;
    setActiveMainNav(id);
    navigate(route);
  }

  // The other areas have no favourites: from there they begin with the chats, and the way back there ends them.
  const openFirstTab = useEffectEvent(() => open(activeTab));
  useEffect(() => openFirstTab(), []);
  const hasFavorites = TABS.some(({id}) => id === activeMainNav);
  const hadFavorites = useRef(false);
  useEffect(() => {
    if (!hasFavorites && hadFavorites.current) setIsFavoriteMode(false);
    hadFavorites.current = hasFavorites;
  }, [hasFavorites, setIsFavoriteMode]);

  return (
    <View
      role="complementary"
      aria-label="收藏夹"
      style={[styles.column, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}
    >
      <View style={styles.header}>
        <PanelButton icon={ArrowLeft} size={24} label="返回" onPress={() => setIsFavoriteMode(false)} />
        <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
          收藏夹
        </Text>
      </View>
      <View role="tablist" style={styles.tabs}>
        {TABS.map(tab => (
          <GeneralPressable
            key={tab.id}
            role="tab"
            aria-selected={tab === activeTab}
            onPress={() => open(tab)}
            style={[
              styles.tab,
              tab === activeTab ? {backgroundColor: Colors.BRAND_10} : {borderColor: Colors.BORDER_1},
            ]}
          >
            <Text style={[styles.text, {color: tab === activeTab ? Colors.BRAND_1 : Colors.TEXT_1}]}>
              {tab.label}
            </Text>
          </GeneralPressable>
        ))}
      </View>
      {filteredItems.length === 0 ? (
        <EmptyState phase={phase} text="暂无收藏" onRetry={refresh} />
      ) : (
        <RowList
          key={activeTab.id}
          label="收藏列表"
          rows={filteredItems}
          keyOf={idOf}
          heightOf={rowHeight}
          renderRow={row => (
            <FavoriteRow row={row} isSelected={row.id === selectedItem?.id} onSelect={onItemSelect} />
          )}
        />
      )}
    </View>
  );
}

interface FavoriteRowProps {
  row: Favorite;
  isSelected: boolean;
  onSelect: (row: Favorite) => void;
}

const FavoriteRow = memo(function FavoriteRow({row, isSelected, onSelect}: FavoriteRowProps) {
  const {Colors} = useThemeContext();
  return (
    <View role="listitem" style={styles.item}>
      <GeneralPressable
        aria-current={isSelected}
        hoverType="none"
        hoverStyle={{backgroundColor: Colors.BG_HOVER}}
        onPress={() => onSelect(row)}
        style={[styles.row, isSelected && {backgroundColor: Colors.BRAND_10}]}
      >
        <Text numberOfLines={1} style={[styles.text, {color: isSelected ? Colors.BRAND_1 : Colors.TEXT_1}]}>
          {'name' in row ? row.name : row.meta?.file_name}
        </Text>
      </GeneralPressable>
    </View>
  );
});

const styles = StyleSheet.create({
  column: {flex: 1, gap: 12, width: 320, paddingTop: 12, borderRightWidth: 1},
  header: {flexDirection: 'row', alignItems: 'center', gap: 8, height: 32, paddingHorizontal: 12},
  title: {fontSize: 16, fontWeight: '700'},
  tabs: {flexDirection: 'row', gap: 8, paddingHorizontal: 8},
  tab: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    height: 36,
    borderWidth: 1,
    borderColor: 'transparent',
    borderRadius: 10,
  },
  item: {height: ROW_HEIGHT, paddingBottom: 2},
  row: {flex: 1, justifyContent: 'center', paddingHorizontal: 10, borderRadius: 10},
  text: {fontSize: 14, lineHeight: 20, fontWeight: '500'},
});
