import {useMemo, useState} from 'react';
import {StyleSheet, Text} from 'react-native';
import {useToday} from '@/core/clock';
import {idOf} from '@/core/ids';
import {groupItemsByTime} from '@/files/list/fileGroups';
import {useShown} from '@/state/freshness/useShown';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isReadingOthers} from '@/state/workspace/roles';
import type {FileItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {FILE_ROW_HEIGHT, FileNavRow, type FileRowActions} from './FileNavRow';
import type {ListDialogActions} from './listDialogs';
import {RowList} from './RowList';
import type {AreaList} from './useAreaLists';

const TITLE_HEIGHT = 34;

/** A text is the title of the group that follows it. */
type Row = FileItem | string;

const keyOf = (row: Row) => (typeof row === 'string' ? row : idOf(row));
const heightOf = (row: Row) => (typeof row === 'string' ? TITLE_HEIGHT : FILE_ROW_HEIGHT);

type FileNavProps = AreaList<FileItem> &
  Pick<ListDialogActions, 'setFileToDelete' | 'setDeleteType' | 'setDeleteDialogOpen'> & {searchText: string};

export function FileNav({
  searchText,
  filteredItems,
  currentPageData: {selectedItem, onItemSelect},
  setFileToDelete,
  setDeleteType,
  setDeleteDialogOpen,
}: FileNavProps) {
  const {Colors} = useThemeContext();
  const isReadOnly = useNavigationContext(isReadingOthers);
  const phase = useNavigationContext(workspace => workspace.filesPhase);
  const refreshFiles = useNavigationContext(workspace => workspace.refreshFiles);
  useShown('files');
  const [menuFileId, setMenuFileId] = useState<number>();

  const today = useToday();
  const rows = useMemo(
    () => [...groupItemsByTime(filteredItems, today)].flatMap(([title, files]): Row[] => [title, ...files]),
    [filteredItems, today],
  );

  const actions = useMemo<FileRowActions>(
    () => ({
      select: onItemSelect,
      showMenuOf: id => setMenuFileId(isReadOnly ? undefined : id),
      remove({id}) {
        setMenuFileId(undefined);
        setFileToDelete(id);
        setDeleteType('file');
        setDeleteDialogOpen(true);
      },
    }),
    [isReadOnly, onItemSelect, setFileToDelete, setDeleteType, setDeleteDialogOpen],
  );

  if (rows.length === 0) {
    // Staff see those of one day.
    const text = isReadOnly ? '暂无文件' : '暂未生成过任何文件';
    return <EmptyState phase={phase} text={searchText ? '未找到匹配的文件' : text} onRetry={refreshFiles} />;
  }
  return (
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
            isSelected={row.id === selectedItem?.id}
            isMenuOpen={row.id === menuFileId}
            actions={actions}
          />
        )
      }
    />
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
