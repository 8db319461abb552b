import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import {useEffect, useEffectEvent, useMemo, useRef} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {FavoriteGroup} from '@/api/favorites';
import {ROUTES} from '@/core/constants';
import {idOf, isSameId} from '@/core/ids';
import type {LoadPhase} from '@/core/loadPhase';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useShown} from '@/state/freshness/useShown';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {useRowsInView} from '@/state/workspace/rowsInView';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {EmptyState} from '@/ui/states/EmptyState';
import type {AreaId} from '../../areas';
import {PanelButton} from '../PanelButton';
import {RowList} from './RowList';

const TABS = [
  {id: 'chat', label: '对话', route: ROUTES.CHAT, List: FavoriteChats},
  {id: 'file', label: '文件', route: ROUTES.FILE, List: FavoriteFiles},
] as const;
type Tab = (typeof TABS)[number];

const ROW_HEIGHT = 42;
const rowHeight = () => ROW_HEIGHT;

interface FavoritesSidebarProps {
  activeMainNav: AreaId;
  setActiveMainNav: (area: AreaId) => void;
}

/** Takes the whole sidebar's place while the favourites are looked at. Its tab is the active area. */
export function FavoritesSidebar({activeMainNav, setActiveMainNav}: FavoritesSidebarProps) {
  const {Colors} = useThemeContext();
  const navigate = useSimpleNavigation(router => router.navigate);
  const setIsFavoriteMode = useNavigationContext(workspace => workspace.setIsFavoriteMode);
  const activeTab = activeMainNav === 'file' ? TABS[1] : TABS[0];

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
      <activeTab.List />
    </View>
  );
}

/** Messages that were kept together, under a name of their own. */
function FavoriteChats() {
  useShown('favorites');
  const rows = useNavigationContext(workspace => workspace.favoriteChatGroups);
  const phase = useNavigationContext(workspace => workspace.favoriteGroupsPhase);
  const refresh = useNavigationContext(workspace => workspace.refreshFavoriteGroups);
  const selectedId = useNavigationContext(workspace => workspace.selectedGroupId);
  const store = useWorkspaceStore();

  function select({id, name, meta}: FavoriteGroup) {
    const {conversations, onConversationSelect, setSelectedGroupId} = store.getState();
    setSelectedGroupId(id);
    // A favourite outlives its chat, and the list may not have read that far.
    const chatId = Number(meta.chat_id);
    onConversationSelect(conversations.find(chat => isSameId(chat.id, chatId)) ?? {id: chatId, name});
  }
  return <FavoriteList {...{rows, phase, refresh, selectedId}} nameOf={({name}) => name} onSelect={select} />;
}

function FavoriteFiles() {
  useShown('files');
  const files = useRowsInView(useNavigationContext(workspace => workspace.files));
  const rows = useMemo(() => files.filter(file => file.favorite_item_id), [files]);
  const phase = useNavigationContext(workspace => workspace.filesPhase);
  const refresh = useNavigationContext(workspace => workspace.refreshFiles);
  const selectedId = useNavigationContext(workspace => workspace.selectedFile?.id);
  const select = useNavigationContext(workspace => workspace.onFileSelect);
  return (
    <FavoriteList
      {...{rows, phase, refresh, selectedId}}
      nameOf={({meta}) => meta.file_name}
      onSelect={select}
    />
  );
}

interface FavoriteListProps<Row> {
  rows: readonly Row[];
  phase: LoadPhase;
  refresh: () => unknown;
  selectedId: number | null | undefined;
  nameOf: (row: Row) => string;
  onSelect: (row: Row) => void;
}

function FavoriteList<Row extends {id: number}>({
  rows,
  phase,
  refresh,
  selectedId,
  nameOf,
  onSelect,
}: FavoriteListProps<Row>) {
  if (rows.length === 0) return <EmptyState phase={phase} text="暂无收藏" onRetry={refresh} />;
  return (
    <RowList
      label="收藏列表"
      rows={rows}
      keyOf={idOf}
      heightOf={rowHeight}
      renderRow={row => (
        <FavoriteRow name={nameOf(row)} isSelected={row.id === selectedId} onPress={() => onSelect(row)} />
      )}
    />
  );
}

interface FavoriteRowProps {
  name: string;
  isSelected: boolean;
  onPress: () => void;
}

function FavoriteRow({name, isSelected, onPress}: FavoriteRowProps) {
  const {Colors} = useThemeContext();
  return (
    <View role="listitem" style={styles.item}>
      <GeneralPressable
        aria-current={isSelected}
        hoverType="none"
        hoverStyle={{backgroundColor: Colors.BG_HOVER}}
        onPress={onPress}
        style={[styles.row, isSelected && {backgroundColor: Colors.BRAND_10}]}
      >
        <Text numberOfLines={1} style={[styles.text, {color: isSelected ? Colors.BRAND_1 : Colors.TEXT_1}]}>
          {name}
        </Text>
      </GeneralPressable>
    </View>
  );
}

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
