import {memo, useCallback} from 'react';
import {StyleSheet, Text, View, type FlatList} from 'react-native';
import {followOpened} from '@/device/repairs/followOpened';
import {SteadyList} from '@/device/views/SteadyList';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useOneTalkLoginState} from '@/onetalk/loginState';
import {inquirerTitle} from '@/state/workspace/inquiries/inquirerTitle';
import type {InquirerListItem} from '@/state/workspace/inquiries/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {FlagAndLevel, TagChips} from './BuyerMarks';
import {inquirerKey, type InquirerRowProps} from './list/inquirerRows';
import {LastLine} from './list/LastLine';
import {NoInquirers} from './list/NoInquirers';
import {UnreadBadge} from './list/UnreadBadge';
import {useInquirerSearch} from './list/useInquirerSearch';
import {useListEnd} from './list/useListEnd';
import {useLoadMoreInquirers} from './list/useLoadMoreInquirers';

const GREY = '#6b7280';

/** The buyers' conversations in the sidebar. */
export function AliTmNav({searchText}: {searchText: string}) {
  const {rows, isSearching} = useInquirerSearch(searchText);
  const selectedId = useNavigationContext(workspace => workspace.selectedAliInquirer?.id);
  const select = useNavigationContext(workspace => workspace.onAliInquirerSelect);
  const open = useCallback(
    (inquirer: InquirerListItem) => {
      select(inquirer);
      followOpened();
    },
    [select],
  );
  const loadMore = useLoadMoreInquirers(0.1, '桌面端加载更多询盘人失败:');
  const renderRow = useCallback(
    ({item}: {item: InquirerListItem}) => (
      <Row inquirer={item} isSelected={item.id === selectedId} onPress={open} />
    ),
    [open, selectedId],
  );
  const place = useListPlace<FlatList<InquirerListItem>>('inquiries');
  return (
    <SteadyList
      ref={place.ref}
      question={searchText}
      testID="inquirer-list"
      data={rows}
      keyExtractor={inquirerKey}
      renderItem={renderRow}
      {...loadMore}
      initialNumToRender={20}
      windowSize={7}
      contentContainerStyle={styles.content}
      ListEmptyComponent={<NoInquirers isSearch={searchText !== ''} isSearching={isSearching} />}
      ListFooterComponent={rows.length > 0 ? <Footer isSearching={isSearching} /> : undefined}
    />
  );
}

const Row = memo(function Row({inquirer, isSelected, onPress}: InquirerRowProps) {
  const {Colors} = useThemeContext();
  const {tagList, contactTime} = inquirer;
  // The inbox page words it anew as time goes by: its "刚刚" would stand here the next morning.
  const {isSignedOut} = useOneTalkLoginState();
  return (
    <GeneralPressable
      testID="inquirer-row"
      aria-current={isSelected}
      onPress={() => onPress(inquirer)}
      style={[
        styles.row,
        {minHeight: tagList.length > 0 && inquirer.last_message?.content ? 86 : 67},
        isSelected && {backgroundColor: Colors.BG_HOVER},
      ]}
    >
      <InquirerAvatar name={inquirer.inquirer_name} size={40}>
        <UnreadBadge count={inquirer.unread_count} color="#FF4444" />
      </InquirerAvatar>
      <View style={styles.texts}>
        <View style={styles.nameLine}>
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {inquirerTitle(inquirer)}
          </Text>
          <FlagAndLevel inquirer={inquirer} levelSize={16} />
          {!!contactTime && !isSignedOut && (
            <Text numberOfLines={1} style={styles.time}>
              {contactTime}
            </Text>
          )}
        </View>
        <TagChips tags={tagList} ground={Colors.BG_2} textColor={Colors.TEXT_3} />
        <LastLine inquirer={inquirer} style={[styles.preview, {color: Colors.TEXT_2}]} />
      </View>
    </GeneralPressable>
  );
});

function Footer({isSearching}: {isSearching: boolean}) {
  const {Colors} = useThemeContext();
  const end = useListEnd(isSearching);
  return (
    <View style={styles.footer}>
      {end === 'loading' && (
        <Text style={styles.more}>{isSearching ? '正在查找更多...' : '加载更多...'}</Text>
      )}
      {end === 'complete' && <Text style={[styles.complete, {color: Colors.TEXT_3}]}>没有更多数据</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  content: {flexGrow: 1, paddingHorizontal: 8},
  row: {flexDirection: 'row', alignItems: 'center', gap: 12, padding: 8, borderRadius: 8},
  texts: {flex: 1, minWidth: 0, gap: 4},
  nameLine: {flexDirection: 'row', alignItems: 'center', gap: 4, height: 17},
  name: {flexShrink: 1, fontSize: 14, lineHeight: 17, fontWeight: '500'},
  time: {flexShrink: 0, marginLeft: 'auto', paddingLeft: 4, fontSize: 11, color: '#9ca3af'},
  preview: {fontSize: 13, lineHeight: 18, textAlign: 'left'},
  footer: {alignItems: 'center', justifyContent: 'center', minHeight: 60},
  more: {fontSize: 16, fontWeight: '500', color: GREY},
  complete: {fontSize: 12, fontWeight: '500'},
});
