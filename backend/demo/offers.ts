import type {MemberPackage, RechargePackage} from '../data/records.ts';

export const RECHARGE_PACKAGES: RechargePackage[] = [
  {package_code: 'FIXED_100', package_price: 9.9, package_points: 100},
  {package_code: 'FIXED_500', package_price: 45, package_points: 500},
  {package_code: 'FIXED_1200', package_price: 99, package_points: 1200},
  {package_code: 'FIXED_4000', package_price: 299, package_points: 4000},
  {package_code: 'FIXED_15000', package_price: 999, package_points: 15000},
];

interface Tier {
  key: string;
  name: string;
  type: number;
  price: number;
  points: number;
  description: string;
}

const TIERS: Tier[] = [
  {
    key: 'basic',
    name: '基础版',
    type: 4,
    price: 99,
    points: 1000,
    description: `客户开发
> 适合刚开始做外贸的业务员
>> 约 50 次客户挖掘
>> 约 15 份背调报告
对话与文件
>> 不限次数的 AI 对话
>> 报告导出 PDF 与 Word`,
  },
  {
    key: 'standard',
    name: '标准版',
    type: 5,
    price: 299,
    points: 4000,
    description: `客户开发
> 适合每天都在开发客户的你
>> 约 200 次客户挖掘
>> 约 60 份背调报告
数据与询盘
>> 海关贸易数据
>> 询盘同步与回复建议
>> 客户标签与批量导出`,
  },
  {
    key: 'premium',
    name: '高级版',
    type: 6,
    price: 699,
    points: 12000,
    description: `客户开发
> 适合外贸团队负责人
>> 约 600 次客户挖掘
>> 约 200 份背调报告
专属服务
>> 优先生成，不排队
>> 专属客户经理
>> 新功能抢先体验`,
  },
];

function packagesOf({key, name, type, price, points, description}: Tier): Omit<MemberPackage, 'id'>[] {
  const base = {member_type: type, member_points: points, description};
  const priced = (listPrice: number, share: number, firstShare = share) => ({
    ...base,
    member_original_price: listPrice,
    member_price: Math.floor(listPrice * share),
    first_month_price: Math.floor(listPrice * firstShare),
  });
  // The shares are those that the membership centre advertises.
  return [
    {...priced(price, 0.85), member_key: `${key}_monthly`, title: `${name}连续包月`},
    {...priced(price, 0.85, 0.39), member_key: `${key}_monthly_discount`, title: `${name}连续包月`},
    {...priced(price * 12, 0.82), member_key: `${key}_yearly`, title: `${name}年卡`},
    {...priced(price, 1), member_key: `${key}_single_month`, title: `${name}月卡`},
  ];
}

const FREE: Omit<MemberPackage, 'id'> = {
  member_type: 0,
  title: '免费体验',
  member_key: 'free',
  member_price: 0,
  member_original_price: 0,
  first_month_price: 0,
  member_points: 500,
  description: '注册即送 500 小鱼干\n> 先试试看\n>> 不限次数的 AI 对话\n>> 约 25 次客户挖掘',
};

export const MEMBER_PACKAGES: MemberPackage[] = [FREE, ...TIERS.flatMap(packagesOf)].map((offer, at) => ({
  id: at + 1,
  ...offer,
}));
