import Search from 'lucide-react-native/icons/search';
import {useMemo, useState} from 'react';
import {FlatList, StyleSheet, Text, TextInput, View} from 'react-native';
import type {Inquirer} from '@/api/inquirers';
import {idOf} from '@/core/ids';
import {searchFormOf} from '@/core/text';
import {useReadOn, useSearchNote} from '@/state/workspace/inquiries/useReadOn';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {InquirerAvatar} from '@/ui/pictures/InquirerAvatar';
import {StatusLine} from '@/ui/states/StatusLine';
import {font, ms, NO_OUTLINE} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {UNNAMED_INQUIRER} from './inquirerFields';
import type {InquirerLink} from './useInquirerLink';

const SEARCH_HINT = '搜索询盘人姓名或最近消息内容';

function search(inquirers: readonly Inquirer[], query: string): readonly Inquirer[] {
  const sought = searchFormOf(query);
  return inquirers.filter(({inquirer_name: name, last_message: last}) =>
    [name, last?.content].some(text => searchFormOf(text).includes(sought)),
  );
}

/** The seller's inquirers, to pick the one that the open chat is about. */
export function InquirerChooser({link}: {link: InquirerLink}) {
  const isCompact = useIsCompact();
  return (
    <GeneralModal
      visible={link.isChooserOpen}
      onClose={link.closeChooser}
      title="选择要关联的会话"
      titleCenter
      showButton={false}
      fromBottom={isCompact}
      width={540}
      maxHeight="90%"
      disableContentTouchDismiss
      formContent={<Choices link={link} />}
    />
  );
}

/** Begins anew with each opening. */
function Choices({link}: {link: InquirerLink}) {
  const {Colors, getColor} = useThemeContext();
  const isCompact = useIsCompact();
  const [query, setQuery] = useState('');
  const rows = useMemo(() => search(link.inquirers, query), [link.inquirers, query]);
  // The backend only knows those whom the inbox has listed so far.
  const isSearching = useReadOn(query, link.listAgain);
  const searchNote = useSearchNote();
  const isListing = link.isListing || isSearching;

  return (
    <>
      <View style={[styles.search, {backgroundColor: getColor('ali_menu_tag_container')}]}>
        <Search size={16} color={Colors.TEXT_2} />
        <TextInput
          aria-label={SEARCH_HINT}
          value={query}
          onChangeText={setQuery}
          placeholder={SEARCH_HINT}
          placeholderTextColor={Colors.TEXT_2}
          returnKeyType="search"
          style={[styles.input, {color: Colors.TEXT_1}]}
        />
      </View>
      {/* Of one height whatever it holds, so that the field stays where the user types. */}
      <View style={[styles.area, {height: isCompact ? 400 : 500}]}>
        {(link.linkInquirerLoading || isSearching) && (!isListing || rows.length === 0) ? (
          <StatusLine isBusy text={isSearching ? searchNote : '正在加载...'} style={styles.loading} />
        ) : (
          <FlatList
            data={rows}
            keyExtractor={idOf}
            renderItem={({item}) => <Choice inquirer={item} onPress={() => link.link(item)} />}
            keyboardShouldPersistTaps="handled"
            windowSize={5}
            contentContainerStyle={styles.rows}
            ListEmptyComponent={<EmptyNote text={query ? '未找到匹配的询盘人' : '暂无可关联的询盘人'} />}
            ListFooterComponent={
              isListing ? <StatusLine isBusy text="正在加载更多..." style={styles.more} /> : undefined
            }
          />
        )}
      </View>
    </>
  );
}

function Choice({inquirer, onPress}: {inquirer: Inquirer; onPress: () => void}) {
  const {Colors} = useThemeContext();
  const preview = inquirer.last_message?.content;
  return (
    <GeneralPressable onPress={onPress} style={styles.choice}>
      <InquirerAvatar name={inquirer.inquirer_name} size={ms(40)} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
          {inquirer.inquirer_name || UNNAMED_INQUIRER}
        </Text>
        {!!preview && (
          <Text numberOfLines={1} style={[styles.preview, {color: Colors.TEXT_2}]}>
            {preview}
          </Text>
        )}
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  search: {flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 14, borderRadius: 12},
  input: {
    flex: 1,
    minWidth: 0,
    height: 47,
    padding: 0,
    fontSize: font.sm,
    ...NO_OUTLINE,
  },
  area: {flexShrink: 1, marginTop: 8},
  loading: {flex: 1},
  more: {height: 44},
  rows: {flexGrow: 1},
  choice: {flexDirection: 'row', alignItems: 'center', gap: ms(12), padding: ms(10), borderRadius: 12},
  texts: {flex: 1, minWidth: 0},
  name: {fontSize: font.base, lineHeight: ms(22), fontWeight: '500'},
  preview: {fontSize: font.sm, lineHeight: ms(20)},
});
