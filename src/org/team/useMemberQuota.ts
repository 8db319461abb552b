import {useState} from 'react';
import type {OrganizationMember} from '@/api/organizationRecords';
import {showToast} from '@/core/toast';
import {useAnswer} from '@/core/useAnswer';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useOneTask} from '@/ui/useOneTask';
import {positiveNumber} from '../parts/positiveNumber';
import {useTellRefusal} from '../parts/useTellRefusal';

/** One member as the server has him now, and the entry that changes his quota. */
export function useMemberQuota(orgId: number, listed: OrganizationMember, onSaved: () => void) {
  const fetchUser = useOrgContext(org => org.fetchOrganizationUser);
  const updateQuota = useOrgContext(org => org.updateOrganizationUserQuota);
  const tellRefusal = useTellRefusal();
  const {data: fresh} = useAnswer(listed.user_id, () => fetchUser(orgId, listed.user_id));
  const member = fresh ?? listed;
  /** Nothing while the entry follows the record. */
  const [typed, setEntry] = useState<string>();
  const entry = typed ?? String(member.quota.quota_points ?? '');
  /** Points may still be stored for a quota that is switched off: those hold only once they are saved. */
  const isAsStored = typed === undefined && (!positiveNumber(entry) || member.quota.quota_enabled);
  const {isBusy: isSaving, run} = useOneTask();

  async function save(isStillOpen: () => boolean) {
    // Another administrator may have given him a quota since.
    if (isAsStored) return onSaved();
    if (typed === undefined && !fresh) {
      // The page's list doesn't tell of that.
      const now = await fetchUser(orgId, listed.user_id);
      if (!isStillOpen()) return;
      if (now && (now.quota.quota_enabled || (now.quota.quota_points ?? 0) <= 0)) return onSaved();
    }
    const points = positiveNumber(entry);
    // Only an empty entry lifts the limit: "一千" is no wish to have none.
    if (points === undefined && entry.trim()) return showToast('请输入大于 0 的配额点数', 'error');
    const quota = {quota_enabled: points !== undefined, quota_points: points ?? null};
    const result = await updateQuota(orgId, listed.user_id, quota);
    if (!result.success) return tellRefusal(result, '更新配额失败，请稍后重试');
    showToast('配额已更新', 'success');
    onSaved();
  }

  /** Nothing would be left to him of what would be saved. */
  const isUsedUp = !isAsStored && (positiveNumber(entry) ?? Infinity) <= member.quota.month_used_points;
  return {member, entry, setEntry, isUsedUp, isSaving, save: () => void run(save)};
}
