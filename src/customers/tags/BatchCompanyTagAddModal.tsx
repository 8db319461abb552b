import {useMemo, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useAuthContext} from '@/core/session/AuthProvider';
import {EVEN_LINES} from '@/device/views/evenLines';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useOneTask} from '@/ui/useOneTask';
import {AddTagButton, ConfirmButton} from './TagDialogButtons';
import {TagPicker} from './TagPicker';
import {TagSheet} from './TagSheet';
import {useScopedProspectTags} from './useScopedProspectTags';

export interface BatchCompanyTagAddModalProps {
  visible: boolean;
  onClose: () => void;
  companyBasicIds: number[];
  onSuccess?: () => void;
}

const NO_IDS: ReadonlySet<number> = new Set();

/** Adds tags to all selected companies. It takes none away. */
export function BatchCompanyTagAddModal({
  visible,
  onClose,
  companyBasicIds,
  onSuccess,
}: BatchCompanyTagAddModalProps) {
  const {Colors} = useThemeContext();
  const addTags = useCustomerContext(customers => customers.batchAddTagsToCompanies);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);
  const tags = useCustomerContext(customers => customers.tags);
  const scopedTags = useScopedProspectTags(tags, useCommonOwner(companyBasicIds));

  const [selectedIds, setSelectedIds] = useState(NO_IDS);
  if (!visible && selectedIds.size > 0) setSelectedIds(NO_IDS);
  // One may have been deleted elsewhere since it was ticked.
  const chosenIds = [...selectedIds].filter(id => tags.some(tag => tag.id === id));

  const task = useOneTask(visible);
  const confirm = () =>
    task.run(async isStillOpen => {
      if (!(await addTags(companyBasicIds, chosenIds))) return void refreshTags();
      onSuccess?.();
      if (isStillOpen()) onClose();
    });

  return (
    <TagSheet
      visible={visible}
      onClose={onClose}
      title="批量标记为"
      tags={scopedTags}
      task={task}
      onCreated={id => setSelectedIds(ids => new Set([...ids, id]))}
    >
      {openNewTag => (
        <View style={styles.form}>
          <Text {...EVEN_LINES} style={[styles.count, {color: Colors.TEXT_2}]}>
            {`已选择 ${companyBasicIds.length} 家公司；以下为要追加的标签（已绑定的将跳过）。`}
          </Text>
          <TagPicker tags={scopedTags} selectedIds={selectedIds} onChange={setSelectedIds} maxHeight={360} />
          <AddTagButton text="添加新标签" onPress={openNewTag} />
          <ConfirmButton
            text="确认添加"
            isBusy={task.isBusy}
            disabled={task.isBusy || chosenIds.length === 0 || companyBasicIds.length === 0}
            onPress={() => void confirm()}
          />
        </View>
      )}
    </TagSheet>
  );
}

/** Whose tags fit the companies: those of their one owner, else the signed-in user's. */
function useCommonOwner(companyIds: number[]): string | null {
  const companies = useCustomerContext(customers => customers.companies);
  const userId = useAuthContext(auth => auth.authData?.userId);
  return useMemo(() => {
    const ids = new Set(companyIds);
    const owners = new Set(companies.flatMap(({id, user_id}) => (ids.has(id) && user_id ? [user_id] : [])));
    const [owner] = owners;
    return (owners.size === 1 ? owner : userId) ?? null;
  }, [companies, companyIds, userId]);
}

const styles = StyleSheet.create({
  form: {gap: ms(12), flexShrink: 1},
  count: {fontSize: ms(13), lineHeight: ms(20)},
});
