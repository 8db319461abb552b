import {palette} from '@/ui/tokens';

export const APPROVE_COLOR = palette.ali_1;
export const REJECT_COLOR = 'rgba(248, 113, 113, 1)';

const AMBER = {textColor: 'rgba(234, 179, 8, 1)', backgroundColor: 'rgba(234, 179, 8, 0.1)'};
const GREEN = {textColor: 'rgba(34, 197, 94, 1)', backgroundColor: 'rgba(34, 197, 94, 0.1)'};
const RED = {textColor: REJECT_COLOR, backgroundColor: 'rgba(248, 113, 113, 0.1)'};

export const STATUSES = [
  {value: 'pending', label: '待审批', colors: AMBER},
  {value: 'approved', label: '已通过', colors: GREEN},
  {value: 'rejected', label: '已拒绝', colors: RED},
  {value: 'inactivate', label: '已验证、未注册', colors: AMBER},
  {value: 'invited', label: '已发送邀请码', colors: AMBER},
] as const;

/** One that is not known looks like one that waits. */
export const statusOf = (status: string) => STATUSES.find(({value}) => value === status) ?? STATUSES[0];
