import MarkdownIt from 'markdown-it';
import cjkFriendly from 'markdown-it-cjk-friendly';
import {markdownForExport} from './markdownForExport';
import {normalizeMarkdownContent} from './normalizeMarkdownContent';
import {readMarkdown, type ReadMarkdown} from './parsing/readMarkdown';
import {markdownToPlainText, plainTextOf} from './plainText';

/** What sellers and their assistant write, and how it reads where that is not the same. */
const LINES: readonly (readonly [written: string, shown?: string])[] = [
  // Sizes, weights and numbers of things.
  ['箱规 60*40 cm，托盘 120*80 cm'],
  ['500*5*0.95=2375'],
  ['纸箱尺寸：60cm*40cm*30cm，毛重 12.5kg*2'],
  ['体积 = L*W*H / 1000000，即 长*宽*高'],
  ['需 3*20GP 加 1*40HQ，或 2*LCL'],
  ['60 *40 cm 的 2 箱，60* 50 cm 的 3 箱'],
  ['每箱 20个*50箱*2元，共 500件*0.95'],
  ['(60+40)*2*(30+5) = 7000'],
  ['单价*数量*汇率，再乘 500*(1+13%)'],
  ['管径 Φ60*3.5，法兰 DN50*PN16，螺栓 M8*1.25*30'],
  ['屏幕 15.6"*9.8"，线 12AWG*2C'],
  ['10**6 Pa 与 10**7 Pa'],
  ['10^6 件，10^-3 mm，m^3'],
  ['10<sup>6</sup> 件，5 m<sup>3</sup>，H<sub>2</sub>O，第 4<sup>th</sup>', '10⁶ 件，5 m³，H₂O，第 4th'],
  ['公差 ±0.05 mm，直径 50 +0.02/-0.01'],
  ['温度 -20~60℃，交期 1~3 天，样品 5~7 天'],
  ['价格 10~~20 美元，大货 30~~40 美元'],
  ['>500 件：$4.80'],
  ['> 500 件：$4.80\n> 1000 件：$4.60'],
  ['>= 1000 pcs: US$4.20\n<= 100 pcs: US$6.00'],
  ['阶梯价：\n>500 件 $4.80\n<500 件 $5.20'],
  ['- >500 件 95 折\n- <500 件 无折扣', '• >500 件 95 折\n• <500 件 无折扣'],
  ['厚度<5mm，长度>2m，5<x<10, if a<b and c>d'],
  ['+ 5% 佣金\n+ USD 0.80 运费'],
  // Prices.
  ['$5 per pc, about HK$ 39'],
  ['$5 per pc, about HK$39 or A$8 per pc'],
  ['US$5.00/CA$6.80/NZ$8.10，S$6.70，NT$160，R$28，MX$85'],
  ['€4.60，£3.95，¥36.5，￥36.5，₹420，₩6800，CHF 4.40，AED 18.36'],
  ['5$/pc and 6$/pc, 7$ for the set'],
  ['Prices in $/pc (not $/set), US$ or HK$.'],
  ['$5-$10, then $12*500=$6000 and $4*2'],
  ['FOB Ningbo $1,250.00 / CIF Hamburg $1,480.00 (Incoterms® 2020)'],
  ['EXW/FCA/DAP；DDP = FOB + 运费 + 关税(6.5%)'],
  ['**USD 5.00** / 件，**MOQ 500** 件', 'USD 5.00 / 件，MOQ 500 件'],
  ['**60*40*30 cm** 的箱子，*样品* 免费', '60*40*30 cm 的箱子，样品 免费'],
  ['价格为**$4.80**，旧价 ~~$5.20~~，共**500**件', '价格为$4.80，旧价 $5.20，共500件'],
  ['原价~~100~~80元', '原价100 80元'],
  ['USD 5.00* 起，*不含运费'],
  ['型号*：必填，数量*：必填'],
  ['利润率*销量*单价，汇率*美元价*1.13'],
  ['单价[USD](含税)，重量[kg](净重)，合计[元](5.00)'],
  // Formulas.
  ['总价为 $x+1$ 元，$E=mc^2$', '总价为 x+1 元，E=mc^2'],
  ['$V = \\frac{L}{2}$ 与 $y+3=7$', 'V = \\frac{L}{2} 与 y+3=7'],
  ['$$\nV = 60 \\times 40\n$$', 'V = 60 \\times 40'],
  // Articles, files and places to fill in.
  ['#304 不锈钢，型号 #316L'],
  ['货号 A_304_B 与 AB_12_C，HS 编码 8481.80.40'],
  ['报价单_2024_终稿.pdf 和 a_b_c.pdf'],
  ['Dear <First Name>,'],
  ['<Company Name>\n<Address>\n\nDear <name>, your <SKU> at <price> is ready.'],
  ['Dear [Name], your [SKU] costs [price].'],
  ['[Name]: John\n[Date]: 2024-05-01\n[SKU]: A-304'],
  ['电话：____，日期：____。'],
  ['联系人：张**，李**'],
  ['张**和李**，王*与赵*是同事'],
  ['张**先生和李**女士已签收，**李**先生付款', '张**先生和李**女士已签收，李先生付款'],
  ['手机 138****8000，139****1234，邮箱 ab***@qq.com'],
  ['A | B | C 三档，Tel: 123 | Fax: 456'],
  ['2024.5.1 发货\n2024.6.1 到港'],
  ['2021. 成立\n2023. 上市\n2024. 出海'],
  ['1. 报价\n3. 样品\n5. 大货'],
  // Notes and sources.
  ['USD 5.00[^1]，含税[^2]\n\n[^1]: 不含运费\n[^2]: 13%', 'USD 5.00[1]，含税[2]\n\n[1]: 不含运费\n[2]: 13%'],
  ['增长 20[1]\n\n[1]: https://a.com/x_y_z'],
  ['[1]: 海关数据\n[2]: 官网'],
  // Contacts.
  ['见 https://a.com/b_c_d(1)?q=5*3*2，或 www.acme.de/a_b_c 。'],
  ['写信给 info@acme.com 或 sales_eu_1@acme.com，电话 +86 571-8888 8888'],
  ['From: Eva <eva@acme.de>\nTo: <buyer@x.com>'],
  ['[采购经理](mailto:eva@acme.de)，[电话](tel:+4940123)', '采购经理 (eva@acme.de)，电话 (+4940123)'],
  ['[官网](https://acme.de)与[www.acme.de](https://www.acme.de)', '官网 (https://acme.de)与www.acme.de'],
  // An e-mail draft.
  [
    'Subject: Quotation #2024-05\n\nDear Mr. Smith,\n\nThanks for your inquiry. Our offer:\n- 60*40*30 cm, **$5.00**/pc\n- MOQ >500 pcs\n\nBest regards,\n<Your Name>',
    'Subject: Quotation #2024-05\n\nDear Mr. Smith,\n\nThanks for your inquiry. Our offer:\n• 60*40*30 cm, $5.00/pc\n• MOQ >500 pcs\n\nBest regards,\n<Your Name>',
  ],
  // What is meant as markup.
  ['**重点：**内容，价格**“好”**的，这是*重要*的', '重点：内容，价格“好”的，这是重要的'],
  ['> 2024 年营收增长', '2024 年营收增长'],
  ['> The 5 pcs we ordered', 'The 5 pcs we ordered'],
  ['```sh\necho $a <p x_1 5*3\n```', 'echo $a <p x_1 5*3'],
  ['> 客户说：价格可以', '客户说：价格可以'],
  ['500 件<br>$4.80<br/>FOB', '500 件 $4.80 FOB'],
  ['<b>加粗</b>与<span style="color:red">红色</span>，<div>一段</div>', '加粗与红色，一段'],
  ['## 2024 年报价', '2024 年报价'],
];

const cases = LINES.map(([written, shown = written]) => ({written, shown}));

it.each(cases)('reads $written', ({written, shown}) => {
  expect(markdownToPlainText(written)).toBe(shown);
});

/** Brackets go when a link's address begins behind them, and the address shows when it is whole. */
const isFlowing = (part: string, whole: string) => {
  const bare = (text: string) => text.replace(/[[\]]| ?\([^()]*\)?$/g, '');
  return whole.startsWith(part) || bare(whole).startsWith(bare(part));
};

it.each(cases)('never shows anything else while it is written: $written', ({written, shown}) => {
  let read: ReadMarkdown | undefined;
  for (let end = 1; end <= written.length; end++) {
    read = readMarkdown(normalizeMarkdownContent(written.slice(0, end)), read);
    const part = plainTextOf(read.children);
    expect({part, isFlowing: isFlowing(part, shown)}).toEqual({part, isFlowing: true});
  }
});

/** What another reader of markdown shows, without blanks, and without the marks of lists and formulas. */
const lettersOf = (text: string) => text.replace(/^(?:•|\d+\.) |[$\s]/gm, '');
function readElsewhere(markdown: string) {
  const text = new MarkdownIt({html: true})
    .use(cjkFriendly)
    .render(markdown)
    .replace(/<a href="(?:mailto:|tel:)?([^"]*)">(.*?)<\/a>/g, (_all, address: string, words: string) =>
      address.includes(words) ? words : `${words}(${address})`,
    )
    .replace(/<[^>]*>/g, '');
  return text
    .replaceAll('&lt;', '<')
    .replaceAll('&gt;', '>')
    .replaceAll('&quot;', '"')
    .replaceAll('&amp;', '&');
}

it.each(cases)('is exported for any reader of markdown: $written', ({written, shown}) => {
  expect(lettersOf(readElsewhere(markdownForExport(written)))).toBe(lettersOf(shown));
});
