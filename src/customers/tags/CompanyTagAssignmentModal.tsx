import {useMemo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {replaceProspectCompanyTags} from '@/api/prospects';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {ms} from '@/ui/tokens';
import {AddTagButton, ConfirmButton} from './TagDialogButtons';
import {TagPicker} from './TagPicker';
import {sortTagsForDisplay} from './tagRules';
import {TagSheet} from './TagSheet';
import {useOneTask} from './useOneTask';
import {useScopedProspectTags} from './useScopedProspectTags';

interface CompanyTagAssignmentModalProps {
  visible: boolean;
  onClose: () => void;
  company: ProspectCompany;
}

const NO_IDS: ReadonlySet<number> = new Set();

const areEqual = (a: ReadonlySet<number>, b: ReadonlySet<number>) =>
  a.size === b.size && [...a].every(id => b.has(id));

/** Gives one company exactly the ticked tags. */
export function CompanyTagAssignmentModal({visible, onClose, company}: CompanyTagAssignmentModalProps) {
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const setCompanies = useCustomerContext(customers => customers.setCompanies);
  const tags = useCustomerContext(customers => customers.tags);
  const current = useCustomerContext(({companies}) => companies.find(({id}) => id === company.id)) ?? company;
  const scopedTags = useScopedProspectTags(tags, current.user_id);
  const shownTags = useMemo(() => sortTagsForDisplay(scopedTags), [scopedTags]);

  // Ids that the list does not show stay in the set: confirming must not take those tags away.
  const [selectedIds, setSelectedIds] = useState(NO_IDS);
  const [initialIds, setInitialIds] = useState(NO_IDS);
  const [wasVisible, setWasVisible] = useState(false);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) {
      const ids = new Set(current.tags?.map(({id}) => id));
      setSelectedIds(ids);
      setInitialIds(ids);
    }
  }

  const task = useOneTask(visible);
  const confirm = () =>
    task.run(async isStillOpen => {
      const body = {company_tag_ids: [...selectedIds]};
      const {success, data, error} = await replaceProspectCompanyTags(company.id, body);
      if (!success || !data) {
        console.error('replaceProspectCompanyTags failed:', error);
        return;
      }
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
      isForbidden={isAdmin}
      onCreated={id => setSelectedIds(ids => new Set([...ids, id]))}
    >
      {openNewTag => (
        <View style={styles.form}>
          <TagPicker tags={shownTags} selectedIds={selectedIds} onChange={setSelectedIds} maxHeight={422} />
          <View style={styles.footer}>
            <AddTagButton text="创建新标签" onPress={openNewTag} />
            <ConfirmButton
              text="确认"
              isBusy={task.isBusy}
              disabled={task.isBusy || isAdmin || areEqual(selectedIds, initialIds)}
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
