import {muteConsole} from '@/testing/muteConsole';
import {signIn, TestServer} from '@/testing/testServer';
import {
  CREATION,
  ENTERPRISE_GIFT,
  FIRST_FORM,
  PERSONAL_GIFT,
  type Operation,
  type OpsForm,
} from './opsRequests';

const GIFT = {points: 1.5, points_type: 'permanent', gift_biz_type: 33};

it.each<[Operation, Partial<OpsForm>, string | object]>([
  [CREATION, {name: ' '}, '请填写组织名称'],
  [CREATION, {name: '海', phone: '1'}, '请填写管理员邮箱'],
  [CREATION, {name: '海', email: 'a', contactKind: 'phone'}, '请填写管理员手机号'],
  [
    CREATION,
    {name: ' 海 ', email: ' a ', seatLimit: '１,２００'},
    {name: '海', email: 'a', seat_limit: 1200},
  ],
  [
    CREATION,
    {name: '海', contactKind: 'phone', phone: '138', seatLimit: '十'},
    {name: '海', phone: '86138', seat_limit: null},
  ],
  [PERSONAL_GIFT, {points: '1'}, '请填写目标用户 ID'],
  [PERSONAL_GIFT, {targetUserId: 'u', points: '-5'}, '请填写有效的积分数量'],
  [
    PERSONAL_GIFT,
    {targetUserId: 'u', points: '1', pointsType: 'expirable', expireDays: '0'},
    '请填写有效的有效期天数',
  ],
  [
    PERSONAL_GIFT,
    {targetUserId: 'u', points: '1.5', expireDays: '', remark: '好'},
    {target_user_id: 'u', ...GIFT},
  ],
  [ENTERPRISE_GIFT, {enterpriseId: 'x', points: '1'}, '请填写有效的组织 ID'],
  [ENTERPRISE_GIFT, {enterpriseId: '042', points: '1.5', remark: ' '}, {organization_id: 42, ...GIFT}],
  [
    ENTERPRISE_GIFT,
    {enterpriseId: '7', points: '1.5', pointsType: 'expirable', remark: ' 好 '},
    {organization_id: 7, ...GIFT, points_type: 'expirable', expire_days: 30, remark: '好'},
  ],
])('refuses or sends form %#', async ({prepare}, fields, outcome) => {
  muteConsole();
  await signIn('T1');
  const server = new TestServer();
  const request = prepare({...FIRST_FORM, ...fields});
  if (typeof request !== 'string') await request();
  expect(typeof request === 'string' ? request : server.last?.body).toEqual(outcome);
});
