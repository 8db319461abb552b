import {useState} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {deleteProspectTag, updateProspectTag} from '@/api/prospects';
import {useAuthContext} from '@/core/session/AuthProvider';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {TrashEmpty} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectTag} from '@/state/customers/types';
import {useShown} from '@/state/freshness/useShown';
import {IconButton} from '@/ui/controls/IconButton';
import {DeletionDialog} from '@/ui/layers/DeletionDialog';
import {useOneTask} from '@/ui/useOneTask';
import {NewTagDialog} from './NewTagDialog';
import {NoTags} from './NoTags';
import {AddTagButton} from './TagDialogButtons';
import {TagNameDialog} from './TagNameDialog';
import {TagColourBar} from './TagPicker';
import {filterCompaniesByTagId, isSystemTag} from './tagRules';
import {useScopedProspectTags} from './useScopedProspectTags';
import {useWholeBook} from '../useWholeBook';

/** A dialog about one tag. It keeps the tag while it fades away. */
interface TagDialog {
  kind: 'rename' | 'delete';
  tag: ProspectTag;
  isOpen: boolean;
}

/** Names, new tags and those no longer needed. Fills a page, or takes what it needs of a dialog. */
export function CustomerTagManagement({isPage}: {isPage: boolean}) {
  useShown('tags');
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const userId = useAuthContext(auth => auth.authData?.userId);
  const allTags = useCustomerContext(customers => customers.tags);
  const tags = useScopedProspectTags(allTags, userId);

  const task = useOneTask();
  const [dialog, setDialog] = useState<TagDialog | null>(null);
  const [isCreating, setIsCreating] = useState(false);
  const {renameTag, deleteTag} = useTagChanges();

  const open = (kind: TagDialog['kind'], tag: ProspectTag) => {
    if (!task.isBusy) setDialog({kind, tag, isOpen: true});
  };
  const close = () => setDialog(now => now && {...now, isOpen: false});
  const cancel = () => {
    if (!task.isBusy) close();
  };
  const change = (makeChange: () => Promise<boolean>) =>
    task.run(async () => {
      if (await makeChange()) close();
    });
  const isOpen = (kind: TagDialog['kind']) => dialog?.kind === kind && dialog.isOpen;

  return (
    <View style={isPage ? [styles.page, {paddingBottom: bottom + ms(16)}] : styles.dialog}>
      <Text style={[styles.hint, {color: Colors.TEXT_2}]}>点击标签重命名</Text>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={[styles.list, {backgroundColor: Colors.BG_2}, !isPage && styles.shortList]}
        contentContainerStyle={styles.rows}
      >
        {tags.length === 0 && <NoTags />}
        {tags.map(tag => (
          <TagRow
            key={tag.id}
            tag={tag}
            onRename={() => open('rename', tag)}
            onDelete={() => open('delete', tag)}
          />
        ))}
      </ScrollView>
      <AddTagButton text="添加新标签" onPress={() => !task.isBusy && setIsCreating(true)} />

      <TagNameDialog
        visible={isOpen('rename')}
        onClose={cancel}
        title="编辑标签"
        tagId={dialog?.tag.id}
        initialName={dialog?.tag.name}
        confirmText="保存"
        isBusy={task.isBusy}
        onConfirm={name => dialog && change(() => renameTag(dialog.tag, name))}
      />
      <DeletionDialog
        visible={isOpen('delete')}
        onClose={cancel}
        type="confirm"
        title="删除标签"
        description={dialog && <DeletionText tag={dialog.tag} />}
        cancelText="取消"
        confirmText="删除"
        onConfirm={() => dialog && change(() => deleteTag(dialog.tag))}
      />
      <NewTagDialog
        visible={isCreating}
        onClose={() => setIsCreating(false)}
        isClosable={!task.isBusy}
        tags={tags}
        task={task}
      />
    </View>
  );
}

/** The question with what the deletion costs, which only the whole book can tell. */
function DeletionText({tag}: {tag: ProspectTag}) {
  const phase = useWholeBook(tag.id);
  const count = useCustomerContext(({companies}) => filterCompaniesByTagId(companies, tag.id).length);
  const losses = {
    unread: '正在统计带有该标签的潜客…',
    failed: '带有该标签的潜客都将失去它。',
    read: count > 0 ? `${count} 个潜客将失去该标签。` : '没有潜客带有该标签。',
  };
  return `确定删除标签「${tag.name}」？${losses[phase]}`;
}

/** Changes of a tag that also reach its copies on the companies. Each tells whether it succeeded. */
function useTagChanges() {
  const setTags = useCustomerContext(customers => customers.setTags);
  const setCompanies = useCustomerContext(customers => customers.setCompanies);

  /** A company without the tag stays the same object, and its row is not drawn again. */
  const changeCopies = (tagId: number, change: (tag: ProspectTag) => ProspectTag[]) =>
    setCompanies(companies =>
      companies.map(company =>
        company.tags?.some(({id}) => id === tagId)
          ? {...company, tags: company.tags.flatMap(tag => (tag.id === tagId ? change(tag) : tag))}
          : company,
      ),
    );

  return {
    async renameTag({id, sort_order}: ProspectTag, name: string) {
      const {success, data, error} = await updateProspectTag(id, {name, sort_order: sort_order ?? 0});
      if (!success || !data) {
        console.error('updateProspectTag failed:', error);
        showToast(refusalText(error, '标签重命名失败'), 'error');
        return false;
      }
      setTags(all => all.map(tag => (tag.id === id ? {...tag, ...data} : tag)));
      changeCopies(id, tag => [{...tag, name: data.name, sort_order: data.sort_order, color: data.color}]);
      return true;
    },

    async deleteTag({id}: ProspectTag) {
      const {success, error, isMissing} = await deleteProspectTag(id);
      // One that was deleted elsewhere is what the user wants it to be.
      if (!success && !isMissing) {
        console.error('deleteProspectTag failed:', error);
        showToast(refusalText(error, '标签删除失败'), 'error');
        return false;
      }
      setTags(all => all.filter(tag => tag.id !== id));
      changeCopies(id, () => []);
      return true;
    },
  };
}

interface TagRowProps {
  tag: ProspectTag;
  onRename: () => void;
  onDelete: () => void;
}

function TagRow({tag, onRename, onDelete}: TagRowProps) {
  const {Colors} = useThemeContext();
  const isSystem = isSystemTag(tag);
  return (
    <View style={styles.row}>
      <GeneralPressable aria-label={`重命名${tag.name}`} onPress={onRename} style={styles.nameArea}>
        {isSystem && <TagColourBar tag={tag} />}
        <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
          {tag.name}
        </Text>
      </GeneralPressable>
      {!isSystem && (
        <IconButton size={ms(40)} aria-label={`删除${tag.name}`} onPress={onDelete} style={styles.bin}>
          <TrashEmpty size={20} />
        </IconButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: '100%',
    maxWidth: 720,
    alignSelf: 'center',
    gap: ms(12),
    paddingTop: ms(12),
    paddingHorizontal: ms(16),
  },
  dialog: {flexShrink: 1, gap: 12},
  hint: {fontSize: ms(14), lineHeight: ms(20), textAlign: 'center'},
  list: {borderRadius: ms(12)},
  shortList: {maxHeight: 368},
  rows: {gap: 8, padding: ms(8)},
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(4)},
  nameArea: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(10),
    minHeight: ms(40),
    paddingHorizontal: ms(8),
    borderRadius: ms(8),
  },
  name: {flex: 1, fontSize: ms(16), lineHeight: ms(22)},
  bin: {borderRadius: ms(8)},
});
