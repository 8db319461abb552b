import {useMemo, useState} from 'react';
import {idOf} from '@/core/ids';
import {useShown} from '@/state/freshness/useShown';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isReadingOthers} from '@/state/workspace/roles';
import type {Conversation} from '@/state/workspace/types';
import {EmptyState} from '@/ui/states/EmptyState';
import {ChatNavRow, chatRowHeight, type ChatRowActions} from './ChatNavRow';
import type {ListDialogActions} from './listDialogs';
import {RowList} from './RowList';
import type {AreaList} from './useAreaLists';

type ChatNavProps = AreaList<Conversation> &
  Omit<ListDialogActions, 'setFileToDelete'> & {searchText: string};

export function ChatNav({
  searchText,
  filteredItems,
  currentPageData: {onItemSelect},
  setEditingChatId,
  setEditingChatName,
  setEditDialogOpen,
  setConversationToDelete,
  setDeleteType,
  setDeleteDialogOpen,
}: ChatNavProps) {
  const selectedId = useNavigationContext(workspace => workspace.selectedConversationId);
  const readHeldMessages = useChatContext(chat => chat.readHeldMessages);
  const isReadOnly = useNavigationContext(isReadingOthers);
  const [menuChatId, setMenuChatId] = useState<number>();

  const phase = useNavigationContext(workspace => workspace.conversationsPhase);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  useShown('chatList');

  // The chat that is yet to be started has a row only for who may start it, while it is known that there is no other.
  const hasNewChat = !isReadOnly && phase === 'read' && filteredItems.length <= 1;
  const rows = useMemo(
    () => (hasNewChat ? filteredItems : filteredItems.filter(({id}) => id > 0)),
    [filteredItems, hasNewChat],
  );

  const actions = useMemo<ChatRowActions>(
    () => ({
      touch: readHeldMessages,
      select: onItemSelect,
      showMenuOf: setMenuChatId,
      rename({id, name}) {
        setMenuChatId(undefined);
        setEditingChatId(id);
        setEditingChatName(name ?? '');
        setEditDialogOpen(true);
      },
      remove({id}) {
        setMenuChatId(undefined);
        setConversationToDelete(id);
        setDeleteType('conversation');
        setDeleteDialogOpen(true);
      },
    }),
    [
      readHeldMessages,
      onItemSelect,
      setEditingChatId,
      setEditingChatName,
      setEditDialogOpen,
      setConversationToDelete,
      setDeleteType,
      setDeleteDialogOpen,
    ],
  );

  if (rows.length === 0) {
    const text = searchText ? '未找到匹配的对话' : '暂无对话';
    return <EmptyState phase={phase} text={text} onRetry={() => refreshConversations(false)} />;
  }
  return (
    <RowList
      label="对话列表"
      rows={rows}
      keyOf={idOf}
      heightOf={chatRowHeight}
      renderRow={chat => (
        <ChatNavRow
          chat={chat}
          isSelected={chat.id === selectedId}
          hasMenu={chat.id > 0 && !isReadOnly}
          isMenuOpen={chat.id === menuChatId}
          actions={actions}
        />
      )}
    />
  );
}
