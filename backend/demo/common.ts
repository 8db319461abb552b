import type {State} from '../data/state.ts';
import {daysAgo} from '../data/time.ts';
import {DOCUMENTS} from './documents.ts';
import {seedMailProviders} from './mail.ts';
import {MEMBER_PACKAGES, RECHARGE_PACKAGES} from './offers.ts';
import {seedSystemTags} from './tags.ts';

const VERSIONS: [version: string, days: number, changelog: string][] = [
  ['1.5.20', 74, '## 新功能\n\n- 潜客支持自定义标签\n- 报告可以导出为 Word'],
  ['1.5.22', 41, '## 优化\n\n- 对话列表加载更快\n- 修复长表格显示不全的问题'],
  [
    '1.5.24',
    9,
    '## 新功能\n\n- 回答中的图表支持放大查看\n- 询盘可以直接关联到对话\n\n## 修复\n\n- 弱网时回答中断后自动续写',
  ],
  [
    '1.5.25',
    1,
    '## 新功能\n\n- **邮箱**：在应用内阅读客户来信\n- 团队成员可以设置每月额度\n\n## 优化\n\n- 长报告打开更快',
  ],
];

/** What every account finds, whoever signs in. */
export function seedCommon(state: State): void {
  for (const [key, content] of Object.entries(DOCUMENTS)) state.documents.set(key, content);
  for (const [version, days, changelog] of VERSIONS) {
    state.versions.insert({version, changelog, created_at: daysAgo(days).slice(0, 10)});
  }
  state.rechargePackages.push(...RECHARGE_PACKAGES);
  state.memberPackages.push(...MEMBER_PACKAGES);
  seedSystemTags(state);
  seedMailProviders(state);
}
