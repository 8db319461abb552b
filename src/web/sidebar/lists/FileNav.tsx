import {useMemo, useState} from 'react';
import {StyleSheet, Text} from 'react-native';
import {useToday} from '@/core/clock';
import {idOf} from '@/core/ids';
import {followOpened} from '@/device/repairs/followOpened';
import {DeleteFileDialog} from '@/files/list/DeleteFileDialog';
import {groupItemsByTime} from '@/files/list/fileGroups';
import {matchesFile} from '@/files/list/useShownFiles';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isReadingOthers} from '@/state/workspace/roles';
import {useRowsInView} from '@/state/workspace/rowsInView';
import type {FileItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {FILE_ROW_HEIGHT, FileNavRow, type FileRowActions} from './FileNavRow';
import {RowList} from './RowList';

const TITLE_HEIGHT = 34;

/** A text is the title of the group that follows it. */
type Row = FileItem | string;

const keyOf = (row: Row) => (typeof row === 'string' ? row : idOf(row));
const heightOf = (row: Row) => (typeof row === 'string' ? TITLE_HEIGHT : FILE_ROW_HEIGHT);

export function FileNav({searchText}: {searchText: string}) {
  const {Colors} = useThemeContext();
  const files = useRowsInView(useNavigationContext(workspace => workspace.files));
  const selectedId = useNavigationContext(workspace => workspace.selectedFile?.id);
  const select = useNavigationContext(workspace => workspace.onFileSelect);
  const isReadOnly = useNavigationContext(isReadingOthers);
  const phase = useNavigationContext(workspace => workspace.filesPhase);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);

  const today = useToday();
  const rows = useMemo(() => {
    const found = searchText ? files.filter(file => matchesFile(file, searchText)) : files;
    return [...groupItemsByTime(found, today)].flatMap(([title, group]): Row[] => [title, ...group]);
  }, [files, searchText, today]);

  const [menuFileId, setMenuFileId] = useState<number>();
  const [deleted, setDeleted] = useState<FileItem>();
  const actions = useMemo<FileRowActions>(
    () => ({
      select(file) {
        select(file);
        followOpened();
      },
      showMenuOf: id => setMenuFileId(isReadOnly ? undefined : id),
      remove(file) {
        setMenuFileId(undefined);
        setDeleted(file);
      },
    }),
    [isReadOnly, select],
  );

  // Staff see those of one day.
  const emptyText = isReadOnly ? '暂无文件' : '暂未生成过任何文件';
  return (
    <>
      {rows.length === 0 ? (
        <EmptyState phase={phase} text={searchText ? '未找到匹配的文件' : emptyText} onRetry={refreshFiles} />
      ) : (
        <RowList
          label="文件列表"
          rows={rows}
          keyOf={keyOf}
          heightOf={heightOf}
          renderRow={row =>
            typeof row === 'string' ? (
              <Text style={[styles.title, {color: Colors.TEXT_2}]}>{row}</Text>
            ) : (
              <FileNavRow
                file={row}
                isSelected={row.id === selectedId}
                isMenuOpen={row.id === menuFileId}
                actions={actions}
              />
            )
          }
        />
      )}
      <DeleteFileDialog file={deleted} confirmText="确认" onClose={() => setDeleted(undefined)} />
    </>
  );
}

const styles = StyleSheet.create({
  title: {
    height: TITLE_HEIGHT,
    paddingTop: 12,
    paddingHorizontal: 10,
    fontSize: 12,
    lineHeight: 18,
    fontWeight: '500',
    opacity: 0.8,
  },
});
