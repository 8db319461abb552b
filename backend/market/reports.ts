import type {ProspectCompany, TradeRecord} from '../data/records.ts';
import {chinaDay, serverTime} from '../data/time.ts';
import {countryOf, totalTrade} from './companies.ts';
import type {Country} from './countries.ts';
import type {Product} from './products.ts';
import {Random} from './random.ts';

const day = (ms: number) => chinaDay(serverTime(ms));
const usd = (value: number) => `$${Math.round(value).toLocaleString('en-US')}`;

function tradeTable(records: TradeRecord[]): string {
  const rows = records
    .slice(0, 8)
    .map(
      row =>
        `| ${row.date} | ${row.goodsDesc.join('、')} | ${row.placeOfOriginCn} | ${usd(Number(row.sumOfUsd))} |`,
    );
  return ['| 日期 | 货物 | 来源 | 金额 |', '|---|---|---|---:|', ...rows].join('\n');
}

function originChart(records: TradeRecord[]): string {
  const sums = new Map<string, number>();
  for (const row of records) {
    sums.set(row.placeOfOriginCn, (sums.get(row.placeOfOriginCn) ?? 0) + Number(row.sumOfUsd));
  }
  const slices = [...sums].map(([place, sum]) => `    "${place}" : ${Math.round(sum)}`);
  return ['```mermaid', 'pie title 进口金额按来源国', ...slices, '```'].join('\n');
}

function purchaseSection(company: ProspectCompany): string {
  const records = company.trade_record;
  const [latest] = records;
  if (!latest) {
    return '公开海关数据中暂未查到该公司的进口记录。可能通过当地分销商采购，也可能由货代名义进口，建议在首次沟通中直接确认采购渠道。';
  }
  const average = records.reduce((sum, row) => sum + Number(row.sumOfUsd), 0) / records.length;
  return `近 14 个月共查到 **${records.length} 笔** 相关进口，合计约 **${totalTrade(records)}**，单笔平均 ${usd(average)}，最近一笔在 ${latest.date}。

${tradeTable(records)}

${originChart(records)}`;
}

/** A background check of a possible customer. */
export function backgroundReport(
  company: ProspectCompany,
  product: Product,
  now: number,
  signature: string,
): string {
  const country = countryOf(company);
  const random = new Random(`${company.display_name} report`);
  const [buyer] = company.key_contact;
  const scores = [
    ['需求匹配', random.between(72, 95), `产品线含 ${company.key_words.slice(0, 3).join('、')}`],
    [
      '采购活跃度',
      company.trade_record.length > 0 ? random.between(70, 92) : random.between(35, 55),
      `${company.trade_record.length} 笔公开进口记录`,
    ],
    ['付款与信用', random.between(65, 90), '未查到破产、制裁或重大诉讼信息'],
    [
      '可触达程度',
      buyer ? random.between(70, 95) : 40,
      buyer ? `已找到 ${company.key_contact.length} 位关键联系人` : '暂无联系人',
    ],
  ] as const;
  const total = Math.round(scores.reduce((sum, [, score]) => sum + score, 0) / scores.length);
  const advice = total >= 78 ? '优先跟进' : total >= 65 ? '正常跟进' : '保持观察';

  return `# ${company.display_name} 背调报告

> 报告日期：${day(now)}　综合评分：**${total} / 100**　建议：**${advice}**

## 一、结论

${company.display_name} 位于${company.location}，属于${company.industry}行业，规模 ${company.employees} 人。它与我们的${product.name}产品线匹配，${company.trade_record.length > 0 ? '且持续有进口动作，适合现在就联系' : '但公开采购数据不足，建议先小成本试探'}。

| 维度 | 得分 | 依据 |
|---|---:|---|
${scores.map(([name, score, reason]) => `| ${name} | ${score} | ${reason} |`).join('\n')}

## 二、公司概况

- **官网**：${company.domain}
- **电话**：${company.phone}
- **主营**：${company.key_words.join('、')}
- **角色**：${company.prospect_type.includes('import') ? '进口商 / 分销商，有自有仓库' : '制造与出口为主，可作为贴牌或补充采购客户'}

## 三、采购情况

${purchaseSection(company)}

## 四、关键联系人

${company.key_contact.map(person => `- **${person.name}**，${person.title}${person.email_locked ? '（邮箱待解锁）' : `，${person.email}`}`).join('\n') || '- 暂未找到公开联系人'}

## 五、风险提示

1. **准入**：${country.note}
2. **价格**：现有供应商多为长期合作，首单不宜只比单价，建议用交期、备件和质保条款形成差异。
3. **付款**：首次合作建议 30% 预付、见提单副本付尾款；金额超过 5 万美元时考虑信用保险。

## 六、跟进计划

\`\`\`mermaid
flowchart LR
  A[第 1 天 开发信] --> B{3 天内回复?}
  B -- 是 --> C[发送型号对照与报价]
  B -- 否 --> D[第 5 天 电话或领英]
  D --> E[第 12 天 案例跟进]
  C --> F[寄样确认]
\`\`\`

### 首封开发信（英文）

> **Subject:** ${product.english.replace(/^./, letter => letter.toUpperCase())}s for your projects in ${country.english}, 25 days from order
>
> Dear ${buyer?.name ?? 'Purchasing Team'},
>
> I noticed that ${company.display_name} works with ${product.english}s in ${country.english}. We make ${product.english}s to ${product.standard} and keep the common sizes in stock.
>
> May I send you a cross-reference list for the three sizes you buy most? You would have our prices within one working day.
>
> Best regards,
> ${signature}

---

*数据来源：公开工商信息、企业官网与海关数据。金额为申报值，仅供商务判断参考。*
`;
}

const SEGMENTS: [name: string, reason: string][] = [
  ['市政供水', '老旧管网改造多，采购周期稳定'],
  ['石油天然气', '项目金额大，看重业主供应商名录'],
  ['化工', '对材质和密封要求高，愿意为证书付费'],
  ['电力与热力', '检修季前集中下单，交期是关键'],
  ['矿山', '磨损快、复购频繁，备件利润较好'],
  ['食品饮料', '看重卫生认证和表面处理，批量小、单价高'],
  ['船舶', '需要船级社证书，一旦入围就长期合作'],
];

/** A look at one product's market in one country. */
export function marketReport(country: Country, product: Product, now: number): string {
  const random = new Random(`${country.code} ${product.name} market`);
  const thisYear = new Date(now).getUTCFullYear();
  let volume = random.between(90, 420);
  const years = [4, 3, 2, 1].map(back => {
    const growth = random.between(-4, 14);
    volume = Math.round(volume * (1 + growth / 100));
    return {year: thisYear - back, volume, growth};
  });
  const china = random.between(28, 47);
  const segments = random.some(SEGMENTS, 4);
  const latest = years.at(-1);

  return `# ${country.name}${product.name}市场分析

> 编制日期：${day(now)}　HS 编码：${product.hsCode}　适用标准：${product.standard}

## 要点

- ${latest?.year} 年${country.name}${product.name}进口约 **${latest?.volume} 百万美元**，同比${(latest?.growth ?? 0) >= 0 ? '增长' : '下降'} ${Math.abs(latest?.growth ?? 0)}%。
- 中国产品约占 **${china}%**，主要竞争来自意大利、印度和土耳其。
- 需求集中在${segments
    .slice(0, 2)
    .map(([name]) => name)
    .join('与')}，标准品比价激烈，带执行机构的成套产品毛利更好。

## 进口规模

| 年份 | 进口额（百万美元） | 同比 |
|---|---:|---:|
${years.map(row => `| ${row.year} | ${row.volume} | ${row.growth > 0 ? '+' : ''}${row.growth}% |`).join('\n')}

\`\`\`mermaid
xychart-beta
  title "${country.name}${product.name}进口额（百万美元）"
  x-axis [${years.map(row => row.year).join(', ')}]
  y-axis "百万美元" 0 --> ${Math.ceil(Math.max(...years.map(row => row.volume)) / 50) * 50 + 50}
  bar [${years.map(row => row.volume).join(', ')}]
\`\`\`

## 需求从哪里来

${segments.map(([name, reason], at) => `${at + 1}. **${name}**：${reason}。`).join('\n')}

## 准入与习惯

${country.note}

常用港口：${country.ports.join('、')}。到港后的清关资料建议提前一周发给客户预审，减少滞港。

## 价格测算

到岸价可以这样估算：

> **到岸价 = FOB × (1 + 运费率) × (1 + 关税率)**

以 DN100 为例，FOB ${random.between(58, 96)} 美元、运费 6%、关税按当地税率代入，即可得到客户的真实采购成本，再与本地报价比较。

## 建议的三步

1. 先锁定 **15 到 20 家**分销商，按有无中国采购记录排序。
2. 准备 ${product.standard} 的证书包和一页纸的型号对照表。
3. 选两家做样品测试，60 天内复盘回复率与报价成交比。

---

*本报告中的规模数据为演示数据，用于说明分析方法。*
`;
}
