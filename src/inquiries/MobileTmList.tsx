import {useCallback, useEffect, useRef} from 'react';
import {StyleSheet, View, type FlatList} from 'react-native';
import {ROUTES} from '@/core/constants';
import {PullControl} from '@/device/PullControl';
import {SteadyList} from '@/device/views/SteadyList';
import {BottomBar} from '@/navigation/BottomBar';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useKeptState} from '@/navigation/place/useKeptState';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useIsInFront} from '@/navigation/useIsInFront';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import {useOneTalkLoginState} from '@/onetalk/loginState';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ListHeader, SearchButton, type ListSearch} from '@/ui/layout/ListHeader';
import {font, ms, palette} from '@/ui/tokens';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {StatusLine} from '@/ui/states/StatusLine';
import {AliTmStatusMenu} from './AliTmStatusMenu';
import {InquirerRow} from './list/InquirerRow';
import {inquirerKey} from './list/inquirerRows';
import {NoInquirers} from './list/NoInquirers';
import {useHardRefresh} from './list/useHardRefresh';
import {useInboxNews} from './list/useInboxNews';
import {useInquirerSearch} from './list/useInquirerSearch';
import {useListEnd} from './list/useListEnd';
import {useLoadMoreInquirers} from './list/useLoadMoreInquirers';

/** The buyers' conversations, as the seller's inbox lists them. */
export function MobileTmList({navigation}: {navigation?: MobileNavigation}) {
  const {Colors} = useThemeContext();
  const tabBar = useTabBarRoom();
  const selectedId = useNavigationContext(workspace => workspace.selectedAliInquirer?.id);
  const select = useNavigationContext(workspace => workspace.handleMobileAliInquirerSelect);
  const [query, setQuery] = useKeptState<string | undefined>('search in inquiries', undefined);
  const place = useListPlace<FlatList<InquirerListItem>>('inquiries');
  const {rows, isSearching} = useInquirerSearch(query ?? '');
  const loadMore = useLoadMoreInquirers(0.5, '加载更多失败:');
  const pull = useHardRefresh();
  useInboxNews();
  useAskForSignIn(navigation !== undefined);

  const open = useCallback(
    (inquirer: InquirerListItem) => {
      // After a refusal the conversation would show, and answer, the buyer who was opened before.
      if (select(inquirer)) navigation?.navigate(MOBILE_ROUTES.ALI.DETAIL);
    },
    [navigation, select],
  );
  const renderMobileInquirerItem = useCallback(
    ({item}: {item: InquirerListItem}) => (
      <InquirerRow inquirer={item} isSelected={item.id === selectedId} onPress={open} />
    ),
    [open, selectedId],
  );

  return (
    <View style={styles.screen}>
      <Header query={query} onSearch={setQuery} />
      <SteadyList
        ref={place.ref}
        question={query}
        testID="inquirer-list"
        data={rows}
        keyExtractor={inquirerKey}
        renderItem={renderMobileInquirerItem}
        {...loadMore}
        refreshControl={<PullControl {...pull} color={Colors.BRAND_1} />}
        keyboardShouldPersistTaps="handled"
        initialNumToRender={20}
        contentContainerStyle={[styles.content, {paddingBottom: tabBar.height}]}
        ListEmptyComponent={<NoInquirers isSearch={!!query} isSearching={isSearching} />}
        ListFooterComponent={rows.length > 0 ? <Footer isSearching={isSearching} /> : undefined}
      />
      <BottomBar route={ROUTES.ALI_TM} />
    </View>
  );
}

/** Each time the list comes into view, as soon as it is known whether anybody is signed in. */
function useAskForSignIn(isWanted: boolean): void {
  const isInFront = useIsInFront();
  const {isLoggedIn, isSignedOut} = useOneTalkLoginState();
  const isDue = useRef(false);
  useEffect(() => {
    isDue.current = isWanted && isInFront;
  }, [isWanted, isInFront]);
  useEffect(() => {
    if (!isDue.current || isLoggedIn === isSignedOut) return;
    isDue.current = false;
    if (isSignedOut) triggerOneTalkShowWebViewEvent();
  }, [isWanted, isInFront, isLoggedIn, isSignedOut]);
}

function Header({query, onSearch}: ListSearch) {
  const {Colors} = useThemeContext();
  return (
    <ListHeader
      title="阿里TM"
      query={query}
      onSearch={onSearch}
      label="搜索询盘人"
      placeholder="搜索询盘人、公司、消息"
      leftActions={<SearchButton onSearch={onSearch} />}
      rightActions={<AliTmStatusMenu menuAlignment="right" getAvatarBackgroundColor={() => Colors.ALI_1} />}
    />
  );
}

function Footer({isSearching}: {isSearching: boolean}) {
  const end = useListEnd(isSearching);
  const waiting = isSearching ? '正在查找更多...' : '加载更多...';
  const texts = {loading: waiting, complete: '没有更多会话了'};
  return (
    <StatusLine
      isBusy={end === 'loading'}
      text={end && texts[end]}
      fontSize={font.xs}
      style={styles.footer}
    />
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  content: {flexGrow: 1},
  // Of one height whatever it says, so that the list does not twitch at its end.
  footer: {height: ms(52)},
});
