import type {Application} from '../records.ts';
import type {State} from '../state.ts';
import {daysAgo} from '../time.ts';

const APPLICATIONS: [days: number, application: Partial<Application>][] = [
  [
    9,
    {
      email: 'sun.hao@qiaotou-fitting.example',
      user_type: 'organization',
      organization_name: '桥头管件有限公司',
      job_title: '外贸经理',
      usage_purpose: '开发中东客户',
      approval_status: 'approved',
    },
  ],
  [
    5,
    {
      phone: '+8613700137001',
      user_type: 'individual',
      usage_purpose: '学习使用',
      source_channel: '朋友推荐',
      approval_status: 'rejected',
    },
  ],
  [
    2,
    {
      email: 'lu.wen@ningjiang-pump.example',
      user_type: 'organization',
      organization_name: '宁江泵业',
      job_title: '总经理',
      usage_purpose: '调查海外代理商背景',
      source_channel: '广交会',
    },
  ],
  [
    1,
    {
      phone: '+8613700137002',
      user_type: 'individual',
      usage_purpose: '寻找越南和印尼的阀门经销商',
      source_channel: '搜索引擎',
    },
  ],
];

/** The platform's own people and what they have to decide. */
export function seedStaff(state: State): void {
  state.users.insert({
    nickname: '平台运营',
    phone: '8613900139000',
    email: 'staff@tessaly.example',
    first_accessed: true,
    is_registration_admin: true,
    platform: {is_platform_admin: true, can_view: true, can_edit: true},
  });
  state.users.insert({
    nickname: '审核账号',
    email: 'review@tessaly.example',
    first_accessed: true,
    is_review_account: true,
  });
  for (const [days, application] of APPLICATIONS) {
    state.applications.insert({created_at: daysAgo(days), ...application});
  }
}
