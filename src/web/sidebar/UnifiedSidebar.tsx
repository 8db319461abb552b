import {memo} from 'react';
import {StyleSheet, View} from 'react-native';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {useKeptState} from '@/navigation/place/useKeptState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {AreaId} from '../areas';
import {useActiveArea} from '../useActiveArea';
import {FloatingPill} from './FloatingPill';
import {FavoritesSidebar} from './lists/FavoritesSidebar';
import {ListPanel} from './lists/ListPanel';
import {AccountDialogs} from './notices/AccountDialogs';
import {FloatingStack} from './notices/FloatingStack';
import {useAccountDialogs} from './notices/useAccountDialogs';
import {Rail} from './rail/Rail';
import {SidebarColumn} from './SidebarColumn';
import {SidebarHeader} from './SidebarHeader';
import {usePanelFlag} from './usePanelFlag';

const WITHOUT_LIST: ReadonlySet<AreaId> = new Set(['customer', 'team', 'profile']);

interface UnifiedSidebarProps {
  onNewChat?: () => void;
  /** Takes the place of the move to an area on a phone-sized screen. */
  onTabPress?: (id: AreaId) => void;
}

/** The left side of a wide window: the rail of the areas, and beside it the list of the active one. */
export const UnifiedSidebar = memo(function UnifiedSidebar({onNewChat, onTabPress}: UnifiedSidebarProps) {
  const [activeMainNav, setActiveMainNav] = useActiveArea('chat');
  const [isPanelWanted, togglePanel] = usePanelFlag();
  const [searchTexts, setSearchTexts] = useKeptState<Partial<Record<AreaId, string>>>(
    'search in the sidebar',
    {},
  );
  // Its row is looked for beside it, whatever was searched there before.
  useCrossPlatformEvent('chat:wanted', () => setSearchTexts(texts => ({...texts, chat: ''})));
  const isFavoriteMode = useNavigationContext(workspace => workspace.isFavoriteMode);
  const dialogs = useAccountDialogs();

  const hasList = !WITHOUT_LIST.has(activeMainNav);
  const isPanelShown = isPanelWanted && hasList;

  return (
    <>
      {isFavoriteMode && <FavoritesSidebar {...{activeMainNav, setActiveMainNav}} />}
      <SidebarColumn area={activeMainNav} isPanelShown={isPanelShown} isAway={isFavoriteMode}>
        <SidebarHeader isPanelShown={isPanelShown} onTogglePanel={hasList ? togglePanel : undefined} />
        <View style={styles.body}>
          <Rail activeArea={activeMainNav} onTabPress={onTabPress} onOpenDialog={dialogs.open} />
          {isPanelShown && (
            <ListPanel
              area={activeMainNav}
              searchText={searchTexts[activeMainNav] ?? ''}
              onSearch={text => setSearchTexts({...searchTexts, [activeMainNav]: text})}
              onNewChat={onNewChat}
            />
          )}
        </View>
        {hasList && !isPanelWanted && (
          <FloatingPill
            isInChats={activeMainNav === 'chat'}
            onShowPanel={togglePanel}
            onNewChat={onNewChat}
          />
        )}
        <FloatingStack isPanelShown={isPanelShown} />
        <AccountDialogs {...dialogs} />
      </SidebarColumn>
    </>
  );
});

const styles = StyleSheet.create({body: {flex: 1, flexDirection: 'row'}});
