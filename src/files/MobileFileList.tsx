import {useCallback, useState} from 'react';
import {SectionList, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {OfflineLine} from '@/ui/states/OfflineLine';
import {font, ms, palette} from '@/ui/tokens';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {useIsCompact} from '@/ui/useIsCompact';
import {useOneOpenRow} from '@/ui/controls/useOneOpenRow';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import type {MobileNavigation} from '@/navigation/navigate';
import {useShown} from '@/state/freshness/useShown';
import {useKeptState} from '@/navigation/place/useKeptState';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {dayOfStaff} from '@/state/workspace/roles';
import {useOwnRows} from '@/state/workspace/rowsInView';
import type {FileItem} from '@/state/workspace/types';
import {BottomBar} from '@/navigation/BottomBar';
import {ROUTES} from '@/core/constants';
import {idOf} from '@/core/ids';
import {DeleteFileDialog} from './list/DeleteFileDialog';
import {FileListHeader} from './list/FileListHeader';
import {FileRow} from './list/FileRow';
import {useShownFiles, type FileGrouping, type FileSection} from './list/useShownFiles';

/** The files that the assistant has made for the user. */
export function MobileFileList({navigation}: {navigation?: MobileNavigation}) {
  const isCompact = useIsCompact();
  const files = useOwnRows(useNavigationContext(workspace => workspace.files));
  const phase = useNavigationContext(workspace => workspace.filesPhase);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  const day = useNavigationContext(dayOfStaff);
  useShown('files');
  const selectFile = useNavigationContext(workspace =>
    isCompact ? workspace.handleMobileFileSelect : workspace.onFileSelect,
  );

  const tabBar = useTabBarRoom();
  const [query, setQuery] = useKeptState<string | undefined>('search in files', undefined);
  const [grouping, setGrouping] = useKeptState<FileGrouping>('grouping of files', 'none');
  const place = useListPlace<SectionList<FileItem, FileSection>>('files');
  const [isLocked, setIsLocked] = useState(false);
  const [deleted, setDeleted] = useState<FileItem>();
  const {keepOneOpen} = useOneOpenRow();
  const sections = useShownFiles(files, query ?? '', grouping);

  // Hidden files would seem lost once the choice of groups is out of sight, too.
  function search(text: string | undefined) {
    setQuery(text);
    if (text === undefined && grouping === 'ungrouped') setGrouping('none');
  }

  const openFile = useCallback(
    (file: FileItem) => {
      selectFile(file);
      navigation?.navigate(MOBILE_ROUTES.FILE.DETAIL);
    },
    [navigation, selectFile],
  );
  const renderRow = useCallback(
    ({item}: {item: FileItem}) => (
      <FileRow
        file={item}
        onOpen={openFile}
        onDelete={setDeleted}
        onSwiped={keepOneOpen}
        onGestureLock={setIsLocked}
      />
    ),
    [keepOneOpen, openFile],
  );

  return (
    <View style={styles.screen}>
      <FileListHeader query={query} onSearch={search} grouping={grouping} onGroup={setGrouping} />
      <SectionList
        sections={sections}
        keyExtractor={idOf}
        renderItem={renderRow}
        renderSectionHeader={renderGroupHeader}
        renderSectionFooter={renderGroupFooter}
        stickySectionHeadersEnabled={false}
        scrollEnabled={!isLocked}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        initialNumToRender={12}
        windowSize={7}
        contentContainerStyle={[
          styles.content,
          {paddingBottom: tabBar.height + (sections.length && ms(100))},
        ]}
        ListEmptyComponent={
          <EmptyState
            phase={phase}
            onRetry={refreshFiles}
            {...(grouping === 'ungrouped' && files.length > 0
              ? {
                  text: '没有符合条件的未分组文件',
                  action: {text: '显示全部文件', onPress: () => setGrouping('none')},
                }
              : {text: query ? '未找到匹配的文件' : `${day}暂无文件`})}
          />
        }
        {...place}
      />
      <OfflineLine above={tabBar.height} />
      <DeleteFileDialog file={deleted} onClose={() => setDeleted(undefined)} />
      <BottomBar route={ROUTES.FILE} />
    </View>
  );
}

const renderGroupHeader = ({section}: {section: FileSection}) => <GroupHeader label={section.label} />;
const renderGroupFooter = () => <GroupFooter />;

function GroupHeader({label}: {label: string}) {
  const {Colors} = useThemeContext();
  return (
    <Text role="heading" numberOfLines={1} style={[styles.group, {color: Colors.TEXT_2}]}>
      {label}
    </Text>
  );
}

function GroupFooter() {
  const {Colors} = useThemeContext();
  return <View style={[styles.divider, {backgroundColor: Colors.BORDER_1}]} />;
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  content: {flexGrow: 1},
  group: {
    paddingHorizontal: ms(16),
    paddingTop: ms(16),
    paddingBottom: ms(4),
    fontSize: font.sm,
    lineHeight: ms(20),
  },
  divider: {height: StyleSheet.hairlineWidth, marginHorizontal: ms(16), marginTop: ms(8)},
});
