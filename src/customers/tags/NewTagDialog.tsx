import {createProspectTag} from '@/api/prospects';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectTag} from '@/state/customers/types';
import type {OneTask} from '@/ui/useOneTask';
import {TagNameDialog} from './TagNameDialog';
import {nextCustomSortOrder} from './tagRules';

interface NewTagDialogProps {
  visible: boolean;
  onClose: () => void;
  /** False: the user cannot close it. */
  isClosable?: boolean;
  /** The new tag goes behind these. */
  tags: readonly ProspectTag[];
  task: OneTask;
  onCreated?: (tag: ProspectTag) => void;
}

export function NewTagDialog({
  visible,
  onClose,
  isClosable = true,
  tags,
  task,
  onCreated,
}: NewTagDialogProps) {
  // Those of colleagues, too: theirs may have the same name.
  const held = useCustomerContext(customers => customers.tags);
  const setTags = useCustomerContext(customers => customers.setTags);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);

  const create = (name: string) =>
    task.run(async isStillOpen => {
      const {data, error} = await createProspectTag({name, sort_order: nextCustomSortOrder(tags)});
      if (data) setTags(all => [...all, data]);
      // The answer may have been lost, or another device quicker: then the tag is there all the same.
      const isNew = (tag: ProspectTag) => tag.name === name && !held.some(({id}) => id === tag.id);
      const created = data ?? (await refreshTags()).find(isNew);
      if (!created) {
        console.error('createProspectTag failed:', error);
        showToast(refusalText(error, '标签创建失败'), 'error');
        return;
      }
      if (!isStillOpen()) return;
      onCreated?.(created);
      onClose();
    });

  return (
    <TagNameDialog
      visible={visible}
      onClose={() => isClosable && onClose()}
      title="添加新标签"
      confirmText="创建"
      isBusy={task.isBusy}
      onConfirm={create}
    />
  );
}
