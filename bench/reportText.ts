/** What an answer of the assistant is made of: a heading, prose with marks in it, a list, a table, some code. */
const section = (number: number): string => `## ${number}. 德国工业阀门市场

德国是欧洲最大的**工业阀门**进口国，2025 年进口额约 *48.2 亿美元*。Müller & Söhne GmbH 这样的分销商通常
要求 \`DIN EN 12266\` 检测报告，交期 25~40 天，详见[行业协会](https://example.com/valves/${number})。

- 化工与能源客户看重密封等级，复购稳定
- 水处理客户对价格敏感，单次 **200~500 件**
- 分销商会先要样品，再谈年度框架

| 公司 | 城市 | 年进口额 | 评级 |
| --- | --- | ---: | :---: |
| Nordventil GmbH | Hamburg | 1,280,000 | A |
| Rheinarmaturen AG | Köln | 945,500 | B |
| Bayerische Ventiltechnik | München | 612,300 | A |

1. 先写给采购负责人，附上检测报告
2. 三天后跟进，说明可以寄样品

`;

/** A report of exactly this many characters, as long answers are. */
export function writeReport(length: number): string {
  let text = '';
  for (let number = 1; text.length < length; number++) text += section(number);
  return text.slice(0, length);
}
