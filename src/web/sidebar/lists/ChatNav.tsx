import {useMemo, useState} from 'react';
import {DeleteChatDialog} from '@/chat/list/DeleteChatDialog';
import {filterChats, newestFirst, useSecondLook} from '@/chat/list/useShownChats';
import {idOf} from '@/core/ids';
import {followOpened} from '@/device/repairs/followOpened';
import {useShown} from '@/state/freshness/useShown';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isReadingOthers} from '@/state/workspace/roles';
import {useRowsInView} from '@/state/workspace/rowsInView';
import type {Conversation} from '@/state/workspace/types';
import {EmptyState} from '@/ui/states/EmptyState';
import {ChatNavRow, chatRowHeight, type ChatRowActions} from './ChatNavRow';
import {RenameDialog} from './RenameDialog';
import {RowList} from './RowList';

const lastChangeOf = (chat: Conversation) =>
  chat.last_message_created_at || chat.updated_at || chat.created_at;

export function ChatNav({searchText}: {searchText: string}) {
  const selectedId = useNavigationContext(workspace => workspace.selectedConversationId);
  const select = useNavigationContext(workspace => workspace.onConversationSelect);
  const readHeldMessages = useChatContext(chat => chat.readHeldMessages);
  const isReadOnly = useNavigationContext(isReadingOthers);
  const phase = useNavigationContext(workspace => workspace.conversationsPhase);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  useShown('chatList');

  const chats = useRowsInView(useNavigationContext(workspace => workspace.conversations));
  // Sorted first, so that a key in the search field only filters.
  const ordered = useMemo(() => newestFirst(chats, lastChangeOf), [chats]);
  const rows = useMemo(() => {
    const found = filterChats(ordered, searchText);
    // The chat that is yet to be started has a row only for who may start it, while it is known that there is no other.
    const hasNewChat = !isReadOnly && phase === 'read' && found.length <= 1;
    return hasNewChat ? found : found.filter(({id}) => id > 0);
  }, [ordered, searchText, isReadOnly, phase]);
  useSecondLook(phase === 'read' && rows.length === 0 && searchText !== '');

  const [menuChatId, setMenuChatId] = useState<number>();
  const [renamed, setRenamed] = useState<Conversation>();
  const [deleted, setDeleted] = useState<Conversation>();
  const actions = useMemo<ChatRowActions>(
    () => ({
      touch: readHeldMessages,
      select(chat) {
        select(chat);
        followOpened();
      },
      showMenuOf: setMenuChatId,
      rename(chat) {
        setMenuChatId(undefined);
        setRenamed(chat);
      },
      remove(chat) {
        setMenuChatId(undefined);
        setDeleted(chat);
      },
    }),
    [readHeldMessages, select],
  );

  return (
    <>
      {rows.length === 0 ? (
        <EmptyState
          phase={phase}
          text={searchText ? '未找到匹配的对话' : '暂无对话'}
          onRetry={() => refreshConversations(false)}
        />
      ) : (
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
      )}
      <RenameDialog chat={renamed} onClose={() => setRenamed(undefined)} />
      <DeleteChatDialog chat={deleted} onClose={() => setDeleted(undefined)} />
    </>
  );
}
