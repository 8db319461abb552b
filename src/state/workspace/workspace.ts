import {createStore, type StoreApi} from 'zustand';
import {emitCrossPlatformEvent, onCrossPlatformEvent} from '@/core/eventBus';
import type {AuthData} from '@/core/session/types';
import {isSameId} from '@/core/ids';
import {onlyNews} from '@/core/onlyNews';
import {createQuestions} from '@/core/questions';
import {showToast} from '@/core/toast';
import {onReturnToFront} from '@/device/browsing/returnToFront';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {keepFresh, tellMoment, type MomentDetails} from '@/state/freshness/freshness';
import type {UserInfo} from '@/core/request/types';
import type {Fact} from '@/state/freshness/readAgain';
import {
  createConversationMembers,
  emptyConversations,
  learnChatCard,
  newChatPlaceholder,
  takeTitle,
} from './chats/conversations';
import {tidyUnanswered} from './chats/startConversation';
import {closeForeignItems} from './closeForeignItems';
import {createInquirerLinkMembers} from './chats/inquirerLinks';
import {createFavoriteMembers, emptyFavorites} from './chats/favorites';
import {createFileMembers, emptyFiles} from './files/files';
import {createInquiries} from './inquiries/inquiries';
import {INITIAL_VIEW} from './mobileViews';
import type {NavigationContext} from './NavigationContext';
import {createSharedMembers, emptyShared} from './shared';
import {isOrgAdminUser} from './roles';
import type {StoreAccess, Surroundings} from './storeAccess';
import {createUserMembers, emptyUser, fetchLatestVersion, keepUser, loadNotification} from './user';

export interface Workspace {
  store: StoreApi<NavigationContext>;
  /** Tells the store what is around it now; a changed session starts its loads. */
  follow(now: Surroundings): void;
  /** Listens to the app's events until the returned function is called. */
  listen(): () => void;
}

type HasChanged = (...members: (keyof NavigationContext)[]) => boolean;

const SIGNED_OUT: Surroundings = {
  session: null,
  clearSession: () => Promise.resolve(),
  isMobileLayout: true,
  openPath: () => undefined,
};

/** Puts the workspace store together and runs the rules that join its subjects. */
export function createWorkspace(): Workspace {
  let around = SIGNED_OUT;
  let lastUserId: string | undefined;
  let announcedFilter: string | undefined;
  let openBeforeWide: unknown[] = [];

  const access: StoreAccess = {
    get: () => store.getState(),
    set: changes => store.setState(onlyNews(changes)),
    around: () => around,
    questions: createQuestions(() => around.session?.accessToken),
    keepFresh: (fact, read) => facts.push({fact, read: details => around.session && read(details)}),
  };
  const facts: {fact: Fact; read: (details: MomentDetails) => unknown}[] = [];

  /** What a platform administrator looks at in place of the own data. */
  function adminFilters() {
    const {isAdmin, specificUserId, adminDate} = access.get();
    if (!isAdmin) return null;
    return specificUserId ? {specific_user_id: specificUserId} : {date: adminDate};
  }
  const adminQuery = () =>
    Object.entries(adminFilters() ?? {})
      .map(([name, value]) => `&${name}=${encodeURIComponent(value)}`)
      .join('');

  const inquiries = createInquiries(access);

  const store = createStore<NavigationContext>(() => ({
    ...createSharedMembers(access),
    ...createConversationMembers(access, adminQuery),
    ...createInquirerLinkMembers(access),
    ...createFavoriteMembers(access),
    ...createFileMembers(access, adminQuery),
    ...createUserMembers(access),
    ...inquiries.members,
  }));

  function announceAdminFilters() {
    const token = around.session?.accessToken;
    if (!token) return;
    const filters = adminFilters();
    const announcement = JSON.stringify([token, filters]);
    if (announcement === announcedFilter) return;
    announcedFilter = announcement;
    emitCrossPlatformEvent('customer:adminFiltersChanged', filters);
  }

  function enterFavoriteMode() {
    access.set({selectedFile: null});
    access.get().onConversationSelect({id: -1, name: ''});
    void access.get().refreshFavoriteGroups();
  }

  /** An administrator's lists hold his colleagues' chats and files, too. They come and go with that right. */
  function followTeamRights(user: UserInfo | null, before: UserInfo | null) {
    if (!user || user.user_id !== before?.user_id || isOrgAdminUser(user) === isOrgAdminUser(before)) return;
    const {setConversations, setFiles, refreshConversations, refreshFiles} = access.get();
    if (!isOrgAdminUser(user)) {
      const isOwn = ({user_id}: {user_id?: string | null}) => !user_id || user_id === user.user_id;
      setConversations(chats => chats.filter(isOwn));
      setFiles(files => files.filter(isOwn));
      const wasReading = closeForeignItems(access.get());
      // Whoever has left the team, or given away its lead, is told that instead.
      if (wasReading && user.org_status === 'active' && before?.org_role === 'admin')
        showToast('您的团队管理权限已取消', 'warning');
    }
    void refreshConversations(false);
    void refreshFiles();
  }

  /** In a wide window an administrator's lists are those of the owner of what is open beside them. */
  function showOneOwner(hasChanged: HasChanged) {
    const {isFavoriteMode, isAdmin, userInfo, ownUserId, selectedOrgMemberUserId} = access.get();
    if (around.isMobileLayout || isFavoriteMode || isAdmin || !isOrgAdminUser(userInfo)) return;
    const {selectedConversation: chat, selectedFile: file} = access.get();
    const isChatOpened = hasChanged('isFavoriteMode', 'selectedConversationId') && isCreatedChat(chat?.id);
    const opened = isChatOpened ? chat : hasChanged('isFavoriteMode', 'selectedFile') && file;
    const owner = opened ? opened.user_id || ownUserId : selectedOrgMemberUserId;
    access.set({selectedOrgMemberUserId: owner === ownUserId ? null : owner});
    if (hasChanged('selectedOrgMemberUserId')) closeForeignItems(access.get(), owner ?? ownUserId);
  }

  store.subscribe((state, before) => {
    const hasChanged: HasChanged = (...members) => members.some(member => state[member] !== before[member]);

    const modeChanged = hasChanged('isFavoriteMode');
    const adminReload =
      state.isAdmin &&
      (modeChanged || hasChanged('isAdmin', 'adminDate', 'specificUserId', 'mobileNavState'));

    if (modeChanged) {
      access.set({selectedGroupId: null});
      if (state.isFavoriteMode) enterFavoriteMode();
    }
    if (adminReload) void state.refreshConversations(!around.isMobileLayout);
    if (adminReload || modeChanged) void state.refreshFiles();
    if (hasChanged('isAdmin', 'adminDate', 'specificUserId')) announceAdminFilters();
    showOneOwner(hasChanged);
    if (hasChanged('userInfo')) {
      followTeamRights(state.userInfo, before.userInfo);
      if (state.userInfo) keepUser(state.userInfo);
    }
  });

  /** Nothing of the former user may show, filter or be asked for under the next one. */
  function forgetUser() {
    access.get().clearAvatarBlobUrl();
    inquiries.forgetUser();
    access.set({
      ...emptyShared(),
      ...emptyConversations(),
      ...emptyFavorites(),
      ...emptyFiles(),
      ...emptyUser(),
    });
  }

  function loadAccount(isSameUser: boolean) {
    const {refreshUserInfo, refreshConversations, refreshFiles} = access.get();
    void refreshUserInfo();
    // Whose session has only ended goes on in the chat in which he was.
    void refreshConversations(!isSameUser);
    void refreshFiles();
    void fetchLatestVersion(access);
    void loadNotification(access);
  }

  function startSession(session: AuthData) {
    const {userId} = session;
    const isSameUser = lastUserId === userId;
    if (lastUserId === undefined) tidyUnanswered(newChatPlaceholder().name, session);
    if (lastUserId !== undefined && !isSameUser) forgetUser();
    lastUserId = userId;

    announceAdminFilters();
    // The record of an earlier session may let the same user into a page, but only a fresh one may turn him away.
    access.set({selectedGroupId: null, ownUserId: userId, userPhase: 'unread', rightsPhase: 'unread'});
    if (access.get().isFavoriteMode) enterFavoriteMode();
    loadAccount(isSameUser);
  }

  function endSession() {
    access.set({isAdmin: false, selectedOrgMemberUserId: null, selectedGroupId: null});
  }

  const openItems = () => {
    const {selectedConversationId, selectedFile, selectedAliInquirer} = access.get();
    return [selectedConversationId, selectedFile?.id, selectedAliInquirer?.ali_inquirer_id];
  };

  /** What was opened beside the list stays in view where there is room for one of them. */
  function keepInView() {
    if (!around.isMobileLayout) openBeforeWide = openItems();
    else if (openItems().some((id, at) => id !== openBeforeWide[at]))
      access.set({mobileNavState: INITIAL_VIEW});
  }

  function followLayout() {
    keepInView();
    showOneOwner(() => true);
    const {isAdmin, isFavoriteMode, setIsFavoriteMode, refreshConversations, refreshFiles} = access.get();
    // Only the sidebar leads out of the favourites, and a narrow window has none.
    if (isFavoriteMode && around.isMobileLayout) setIsFavoriteMode(false);
    else if (isAdmin) {
      void refreshConversations(!around.isMobileLayout);
      void refreshFiles();
    }
  }

  return {
    store,

    follow(now) {
      const before = around;
      around = now;
      const {session} = now;
      if (session?.accessToken !== before.session?.accessToken) {
        access.questions.stop();
        if (session) startSession(session);
        else endSession();
      } else if (now.isMobileLayout !== before.isMobileLayout) followLayout();
    },

    listen() {
      const stops = [
        onReturnToFront(awayMs => tellMoment('returned', {awayMs})),
        ...facts.map(({fact, read}) => keepFresh(fact, read)),
        inquiries.listen(),
        onCrossPlatformEvent('chat:titleUpdated', payload => takeTitle(access, payload)),
        onCrossPlatformEvent('chat:firstQuestionRefused', ({chatId}) =>
          access.get().discardConversation(chatId),
        ),
        onCrossPlatformEvent('chat:deletedElsewhere', ({chatId}) =>
          access.get().setConversations(chats => chats.filter(({id}) => !isSameId(id, chatId))),
        ),
        onCrossPlatformEvent('chat:chatCardAdded', ({chatId}) => void learnChatCard(access, chatId)),
        onCrossPlatformEvent('login:bindPhone', () => void access.get().refreshUserInfo()),
        // The user's record is what a session is judged by: without it the user would be stuck in a chat
        // that takes no question any more.
        onCrossPlatformEvent('session:doubted', () => {
          if (!access.get().userInfoLoading) void access.get().refreshUserInfo();
        }),
      ];
      return () => [access.questions.stop, ...stops].forEach(stop => stop());
    },
  };
}
