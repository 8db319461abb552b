import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {getProspectCompanyDetail, replaceProspectCompanyTags} from '@/api/prospects';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {ms} from '@/ui/tokens';
import {useOneTask} from '@/ui/useOneTask';
import {AddTagButton, ConfirmButton} from './TagDialogButtons';
import {TagPicker} from './TagPicker';
import {TagSheet} from './TagSheet';
import {useScopedProspectTags} from './useScopedProspectTags';

interface CompanyTagAssignmentModalProps {
  visible: boolean;
  onClose: () => void;
  company: ProspectCompany;
}

/** What the user has ticked, and what he has unticked. */
type TagChanges = ReadonlyMap<number, boolean>;

const NO_CHANGES: TagChanges = new Map();

function withChanges(ids: readonly number[], changes: TagChanges): ReadonlySet<number> {
  const next = new Set(ids);
  for (const [id, isTicked] of changes) {
    if (isTicked) next.add(id);
    else next.delete(id);
  }
  return next;
}

const changesTo = (before: ReadonlySet<number>, after: ReadonlySet<number>): TagChanges =>
  new Map(
    [...before, ...after].filter(id => before.has(id) !== after.has(id)).map(id => [id, after.has(id)]),
  );

const idsOf = ({tags}: ProspectCompany) => tags?.map(({id}) => id) ?? [];

/** Gives one company tags and takes some away. */
export function CompanyTagAssignmentModal({visible, onClose, company}: CompanyTagAssignmentModalProps) {
  const setCompanies = useCustomerContext(customers => customers.setCompanies);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);
  const tags = useCustomerContext(customers => customers.tags);
  const current = useCustomerContext(({companies}) => companies.find(({id}) => id === company.id)) ?? company;
  const scopedTags = useScopedProspectTags(tags, current.user_id);

  // Only the changes are kept: the company may get other tags while the dialog is open.
  const [changes, setChanges] = useState(NO_CHANGES);
  if (!visible && changes.size > 0) setChanges(NO_CHANGES);
  const initialIds = new Set(idsOf(current));
  const selectedIds = withChanges([...initialIds], changes);
  const select = (ids: ReadonlySet<number>) => setChanges(changesTo(initialIds, ids));

  const task = useOneTask(visible);
  const confirm = () =>
    task.run(async isStillOpen => {
      const refuse = (error: string | undefined) => {
        console.error('replaceProspectCompanyTags failed:', error);
        showToast(refusalText(error, '标签保存失败'), 'error');
        // A tag may have been deleted elsewhere since it was ticked.
        void refreshTags();
      };
      // The request replaces all tags, and some may have been given on another device.
      const now = await getProspectCompanyDetail(company.id);
      if (!now.data) return refuse(now.error);
      const known = new Map([...changes].filter(([id]) => tags.some(tag => tag.id === id)));
      const body = {company_tag_ids: [...withChanges(idsOf(now.data), known)]};
      const {success, data, error} = await replaceProspectCompanyTags(company.id, body);
      if (!success || !data) return refuse(error);
      setCompanies(companies =>
        companies.map(other => (other.id === company.id ? {...other, tags: data} : other)),
      );
      if (isStillOpen()) onClose();
    });

  return (
    <TagSheet
      visible={visible}
      onClose={onClose}
      title="标记为"
      tags={scopedTags}
      task={task}
      onCreated={id => setChanges(now => new Map([...now, [id, true]]))}
    >
      {openNewTag => (
        <View style={styles.form}>
          <TagPicker tags={scopedTags} selectedIds={selectedIds} onChange={select} maxHeight={422} />
          <View style={styles.footer}>
            <AddTagButton text="创建新标签" onPress={openNewTag} />
            <ConfirmButton
              text="确认"
              isBusy={task.isBusy}
              disabled={task.isBusy || changes.size === 0}
              onPress={() => void confirm()}
            />
          </View>
        </View>
      )}
    </TagSheet>
  );
}

const styles = StyleSheet.create({
  form: {gap: ms(16), flexShrink: 1},
  footer: {flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: ms(12)},
});
