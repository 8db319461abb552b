import type {Application} from '../data/records.ts';
import type {State} from '../data/state.ts';
import {daysAgo} from '../data/time.ts';

// Each is on the list that the app's settings hold for it.
export const STAFF_EMAIL = 'admin@quenmark.example';
export const REVIEW_EMAIL = 'review-android@quenmark.example';

const APPLICATIONS: [days: number, application: Partial<Application>][] = [
  [
    16,
    {email: 'gao.min@ruian-casting.example', usage_purpose: '查询海关数据', approval_status: 'inactivate'},
  ],
  [
    12,
    {
      email: 'katharina.zimmermann-hohenberg@rheinische-armaturenwerke.example',
      user_type: 'organization',
      organization_name: 'Rheinische Armaturenwerke Vertriebsgesellschaft mbH 上海代表处',
      usage_purpose: '为亚太区的销售团队寻找经销商',
      approval_status: 'invited',
      invitation_code_name: 'HYVALV',
    },
  ],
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
    email: STAFF_EMAIL,
    first_accessed: true,
    is_registration_admin: true,
    platform: {is_platform_admin: true, can_view: true, can_edit: true},
  });
  state.users.insert({
    nickname: '审核账号',
    email: REVIEW_EMAIL,
    first_accessed: true,
    is_review_account: true,
  });
  for (const [days, application] of APPLICATIONS) {
    const isDecided = ['approved', 'rejected', 'invited'].includes(application.approval_status ?? '');
    state.applications.insert({
      created_at: daysAgo(days),
      ...(isDecided && {approval_at: daysAgo(days - 1)}),
      ...application,
    });
  }
}
