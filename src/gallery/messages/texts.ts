export const picture = (width: number, height: number, color: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="${color}"/></svg>`,
  )}`;

/** Every kind of text that an answer may hold. */
export const TEXTS = {
  正文: `# 德国市场调研
## 采购习惯
### 决策人
#### 付款
##### 交期
###### 备注

德国的工具进口商集中在**汉堡**和*慕尼黑*，价格 $100，折后 $80。**重点：**他们偏好 \`HS 8207\` 的产品，~~不接受样品费~~，详见[行业报告](https://example.com/report)或 https://example.com/a_b，欢迎转发。
Müller Präzisionswerkzeuge GmbH 的年采购额为 1,250,000 美元。

> 首单不宜只比单价。
>
> - 用交期形成差异
> - 用备件形成差异

---

最后一段。`,

  列表: `下一步：

3. 整理客户名单
4. 发开发信，附上 DN80 与 DN100 的报价，并说明工厂可以在 25 天内交货
   - 德国 12 家
   - 奥地利 3 家

     奥地利的客户需要德语报价。
5. 三天后跟进

- [x] 报价单
- [ ] 样品`,

  表格: `| 公司 | 国家 | 年采购额 | 主营产品 | 最近采购 |
|---|---|---:|:-:|---|
| Müller Präzisionswerkzeuge GmbH | 德国 | 1,250,000 | 硬质合金刀具、铣刀 | 2025-03 |
| A GmbH |
| B Ltd | 英国 | 5 | 阀门 | 2024-11 |
| 上海精工国际贸易有限公司 | 中国 | -12% | 数控机床与配件 | 2025-01 |

| 年份 | 进口额 | 同比 |
|---|---:|---:|
| 2023 | 312 | +4% |
| 2024 | 1,338 | -2% |

| 只有一列 |
|---|
| 甲 |`,

  代码: `\`\`\`js
// 计算含税价
const price = items.reduce((sum, item) => sum + item.price * item.quantity * (1 + item.taxRate), 0);

console.log(price);
\`\`\`

\`\`\`
没有语言的代码
\`\`\``,

  图片: `宽图：

![宽图](${picture(1200, 400, '#40d2bf')})

![高图](${picture(300, 1500, '#7190ff')})

![坏图](data:image/png;base64,AAAA)`,

  图表: `\`\`\`mermaid
flowchart LR
  A[第 1 天 开发信] --> B{3 天内回复？}
  B -- 是 --> C[发送报价]
  B -- 否 --> D[第 5 天 电话]
\`\`\`

\`\`\`mermaid
pie title 进口金额按来源国
  "中国" : 47
  "意大利" : 28
  "印度" : 25
\`\`\``,
};

/** A long answer of the usual mix. */
export function longAnswer(length: number): string {
  const parts = [TEXTS.正文, TEXTS.列表, TEXTS.表格, TEXTS.代码];
  let text = '';
  for (let part = 0; text.length < length; part++) text += `${parts[part % parts.length]}\n\n`;
  return text.slice(0, length);
}
