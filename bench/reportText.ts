/** What a report of the assistant is made of: prose with marks in it, lists, now and then a table. */
const section = (number: number): string => `## ${number}. 德国工业阀门市场

德国是欧洲最大的**工业阀门**进口国，2025 年进口额约 *48.2 亿美元*，其中球阀与蝶阀合计超过六成。化工、能源与水处理是三个主要的
应用行业，采购多由区域分销商完成，终端工厂只在大修期间直接询价。

像 Müller & Söhne GmbH 这样的分销商通常要求 \`DIN EN 12266\` 检测报告，交期 25~40 天，详见[行业协会的名录](https://example.com/valves/${number})。
首次合作时他们更看重样品与认证，价格谈判一般放在第二次沟通之后；能提供德语资料的供应商，回复率明显更高。

- 化工与能源客户看重密封等级，复购稳定
- 水处理客户对价格敏感，单次 **200~500 件**
- 分销商会先要样品，再谈年度框架

${number % 2 ? '' : TABLE}建议的跟进顺序如下：

1. 先写给采购负责人，附上检测报告与两页的产品目录
2. 三天后跟进，说明可以寄样品，并给出到汉堡港的报价
3. 两周内没有回复的，改由电话联系前台，确认负责人是否更换

`;

const TABLE = `| 公司 | 城市 | 年进口额 | 评级 |
| --- | --- | ---: | :---: |
| Nordventil GmbH | Hamburg | 1,280,000 | A |
| Rheinarmaturen AG | Köln | 945,500 | B |
| Bayerische Ventiltechnik | München | 612,300 | A |

`;

/** About 1,000 characters that hold everything an answer can be made of. */
const fullSection = (number: number): string => `## ${number}. 德国工业阀门市场

德国是欧洲最大的**工业阀门**进口国，2025 年进口额约 *48.2 亿美元*，详见[行业协会的名录](https://example.com/valves/${number})。
化工、能源与水处理是三个主要的应用行业，采购多由区域分销商完成，终端工厂只在大修期间直接询价，交期一般为 25~40 天；
首批订单通常不超过两个托盘，付款方式以 30 天账期为主。

| 公司 | 城市 | 主营产品 | 年进口额 | 评级 |
| --- | --- | --- | ---: | :---: |
| Nordventil GmbH | Hamburg | 球阀、蝶阀 | 1,280,000 | A |
| Rheinarmaturen AG | Köln | 闸阀 | 945,500 | B |
| Bayerische Ventiltechnik | München | 止回阀 | 612,300 | A |
| Müller & Söhne GmbH | Stuttgart | 球阀 | 588,000 | B |
| Elbe Industriebedarf | Dresden | 安全阀 | 402,750 | C |
| Weser Armaturen | Bremen | 蝶阀、**调节阀** | 377,200 | B |

> 首次合作时分销商更看重样品与认证，价格谈判一般放在第二次沟通之后；能提供德语资料的供应商，回复率明显更高。

\`\`\`text
Subject: DN50 ball valves, sample set ${number}
Dear Mr. Schmidt,
we can ship 20 pcs to Hamburg within 25 days.
Test reports according to DIN EN 12266 are attached.
\`\`\`

- 化工与能源客户看重密封等级
  - 要求 \`DIN EN 12266\` 检测报告
  - 复购稳定，单次 **200~500 件**
- 水处理客户对价格敏感
  - 分销商会先要样品，再谈年度框架

1. 先写给采购负责人，附上检测报告
   - 三天后跟进，说明可以寄样品
   - 给出到汉堡港的报价
2. 两周内没有回复的，改由电话联系前台

`;

const writeSections = (length: number, writeOne: (number: number) => string): string => {
  let text = '';
  for (let number = 1; text.length < length; number++) text += writeOne(number);
  return text.slice(0, length);
};

/** A report of exactly this many characters, as long answers are. */
export const writeReport = (length: number): string => writeSections(length, section);

/** One with a table, a quotation, a block of code and nested lists on every screen. */
export const writeFullReport = (length: number): string => writeSections(length, fullSection);
