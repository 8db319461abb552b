import {useCallback, useEffect, useState} from 'react';
import {
  decideRegistration,
  listRegistrations,
  REGISTRATIONS_PER_PAGE,
  type ApprovalDecision,
  type RegistrationApplication,
} from '@/api/registrations';
import {takeAnswer} from '@/core/takeAnswer';
import {showToast} from '@/core/toast';

const FIRST_SEARCH = {page: 1, email: '', phone: '', status: 'all'};
type Search = typeof FIRST_SEARCH;

/** One page of the applications. Each change of the search loads anew, and only the newest answer counts. */
export function useApplications() {
  const [search, setSearch] = useState(FIRST_SEARCH);
  const [answered, setAnswered] = useState<Search>();
  const [{rows, total}, setShown] = useState({rows: [] as RegistrationApplication[], total: 0});
  const pageCount = Math.max(1, Math.ceil(total / REGISTRATIONS_PER_PAGE));

  useEffect(() => {
    return takeAnswer(listRegistrations(search), ({success, data, error}) => {
      setAnswered(search);
      if (!success || !data) {
        console.warn('Failed to load registrations', error);
        return showToast('加载注册信息失败', 'error');
      }
      // The backend knows no filter by status, so this one sees a page at a time.
      const isWantedRow = (row: RegistrationApplication) =>
        ['all', row.approval_status].includes(search.status);
      setShown({rows: data.items.filter(isWantedRow), total: data.total});
    });
  }, [search]);

  const handleChangeStatus = useCallback(async (row: RegistrationApplication, decision: ApprovalDecision) => {
    const {success, error} = await decideRegistration(row, decision);
    if (!success) {
      console.warn('Update registration status failed', error);
      return showToast('更新审批状态失败', 'error');
    }
    showToast(decision === 'approved' ? '已通过审批' : '已标记为拒绝', 'success');
    setSearch(now => ({...now}));
  }, []);

  const narrow = (changes: Partial<Search>) => setSearch(now => ({...now, ...changes, page: 1}));
  const turnTo = (page: number) => setSearch(now => ({...now, page}));

  return {
    search,
    rows,
    total,
    pageCount,
    isLoading: answered !== search,
    narrow,
    handleSearchSubmit: () => narrow({}),
    handleChangeFilter: (status: string) => narrow({status}),
    handlePrevPage: () => turnTo(search.page - 1),
    handleNextPage: () => turnTo(search.page + 1),
    handleChangeStatus,
  };
}
