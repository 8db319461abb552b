import {useCallback, useMemo, useState} from 'react';
import {FlatList, StyleSheet, View} from 'react-native';
import {SteadyList} from '@/device/views/SteadyList';
import {ROUTES} from '@/core/constants';
import {idOf} from '@/core/ids';
import {isNativeApp} from '@/core/platform';
import {whenIdle} from '@/core/whenIdle';
import {BottomBar} from '@/navigation/BottomBar';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useKeptState} from '@/navigation/place/useKeptState';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useWhileInFront} from '@/navigation/useWhileInFront';
import {useChatContext} from '@/state/chat/ChatProvider';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {useShown} from '@/state/freshness/useShown';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {dayOfStaff} from '@/state/workspace/roles';
import {useOwnRows} from '@/state/workspace/rowsInView';
import type {Conversation} from '@/state/workspace/types';
import {useOneOpenRow} from '@/ui/controls/useOneOpenRow';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {EmptyState} from '@/ui/states/EmptyState';
import {OfflineLine} from '@/ui/states/OfflineLine';
import {ms, palette} from '@/ui/tokens';
import {ChatListHeader} from './list/ChatListHeader';
import {ChatRow} from './list/ChatRow';
import {DeleteChatDialog} from './list/DeleteChatDialog';
import {GreetingRow} from './list/GreetingRow';
import {RenameChatSheet} from './list/RenameChatSheet';
import {useFirstVisitTour} from './list/useFirstVisitTour';
import {useSecondLook, useShownChats} from './list/useShownChats';

const READ_LATEST_MS = 2000;

export function MobileChatList({navigation}: {navigation?: MobileNavigation}) {
  const conversations = useOwnRows(useNavigationContext(workspace => workspace.conversations));
  const selectedId = useNavigationContext(workspace => workspace.selectedConversationId);
  const phase = useNavigationContext(workspace => workspace.conversationsPhase);
  const refreshConversations = useNavigationContext(workspace => workspace.refreshConversations);
  const selectChat = useNavigationContext(workspace => workspace.handleMobileConversationSelect);
  const readHeldMessages = useChatContext(chat => chat.readHeldMessages);
  const handleNewChat = useNavigationContext(workspace => workspace.handleNewChat);
  useShown('chatList');
  useNewestAtHand(conversations.find(({id}) => isCreatedChat(id))?.id);

  const tabBar = useTabBarRoom();
  const [query, setQuery] = useKeptState<string | undefined>('search in chats', undefined);
  const place = useListPlace<FlatList<Conversation>>('chats');
  const [renamed, setRenamed] = useState<Conversation>();
  const [deleted, setDeleted] = useState<Conversation>();
  const chats = useShownChats(conversations, query ?? '');
  // The platform's staff read what others have asked.
  const isStaff = useNavigationContext(workspace => workspace.isAdmin);
  const day = useNavigationContext(dayOfStaff);
  const hasSeveral = chats.length > 1;
  // The row of the new chat greets whoever is known to have no other one.
  const isGreeted = !hasSeveral && phase === 'read' && !isStaff;
  const rows = useMemo(
    () => (isGreeted ? chats : chats.filter(({id}) => isCreatedChat(id))),
    [chats, isGreeted],
  );
  useSecondLook(phase === 'read' && rows.length === 0 && Boolean(query));

  const {closeRow, keepOneOpen} = useOneOpenRow();

  const handleAddNewConversation = useCallback(() => {
    navigation?.navigate(MOBILE_ROUTES.CHAT.DETAIL);
    void handleNewChat();
  }, [handleNewChat, navigation]);

  const openChat = useCallback(
    (chat: Conversation) => {
      closeRow();
      navigation?.navigate(MOBILE_ROUTES.CHAT.DETAIL);
      selectChat(chat);
    },
    [closeRow, navigation, selectChat],
  );

  const renderConversationItem = useCallback(
    ({item}: {item: Conversation}) =>
      isCreatedChat(item.id) ? (
        <ChatRow
          chat={item}
          isSelected={item.id === selectedId}
          canSwipe={hasSeveral && !isStaff}
          onTouch={readHeldMessages}
          onOpen={openChat}
          onRename={setRenamed}
          onDelete={setDeleted}
          onSwiped={keepOneOpen}
        />
      ) : (
        <GreetingRow onPress={handleAddNewConversation} />
      ),
    [hasSeveral, isStaff, keepOneOpen, openChat, handleAddNewConversation, readHeldMessages, selectedId],
  );

  return (
    <View style={styles.screen}>
      <ChatListHeader
        query={query}
        onSearch={setQuery}
        onNewChat={isStaff ? undefined : handleAddNewConversation}
        navigation={navigation}
      />
      <SteadyList
        ref={place.ref}
        question={query}
        data={rows}
        keyExtractor={idOf}
        renderItem={renderConversationItem}
        // Not `onScrollBeginDrag`: browsers tell of no drag.
        onScrolled={closeRow}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        initialNumToRender={12}
        windowSize={7}
        contentContainerStyle={[styles.content, {paddingBottom: tabBar.height + (rows.length && ms(100))}]}
        ListEmptyComponent={
          <EmptyState
            phase={phase}
            text={query ? '未找到匹配的对话' : `${day}暂无对话`}
            onRetry={() => refreshConversations(false)}
          />
        }
      />
      <OfflineLine above={tabBar.height} />
      <RenameChatSheet chat={renamed} onClose={() => setRenamed(undefined)} />
      <DeleteChatDialog chat={deleted} onClose={() => setDeleted(undefined)} />
      {isNativeApp() && <FirstVisitTour />}
      <BottomBar route={ROUTES.CHAT} />
    </View>
  );
}

/** Reads the chat that is opened most while nothing else is to do. */
function useNewestAtHand(chatId: number | undefined) {
  const readHeldMessages = useChatContext(chat => chat.readHeldMessages);
  useWhileInFront(
    useCallback(() => {
      if (chatId === undefined) return () => undefined;
      return whenIdle(() => void readHeldMessages(chatId), READ_LATEST_MS, READ_LATEST_MS);
    }, [chatId, readHeldMessages]),
  );
}

/** The phone's alone: its steps are those of the navigator's tab bar. */
function FirstVisitTour() {
  useFirstVisitTour();
  return null;
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  content: {flexGrow: 1},
});
