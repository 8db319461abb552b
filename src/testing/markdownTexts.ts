/** What sellers and their assistant write, and how it reads where that is not the same. */
export const TRADE_TEXTS: readonly (readonly [written: string, shown?: string])[] = [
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

/** Texts whose blocks and marks lie awkwardly in each other. */
export const AWKWARD_TEXTS = {
  'text and headings':
    '# 结论\n正文**重点：**价格 $100，折后 $80。\n第二行\n\n标题\n---\n\n标题二\n===\n- \n\n## \n***\n下划 _a_b_ `x``y`\n',
  'marks left open':
    '一段 **没有关闭\n\n下一段 [链接 `代码\n\n- 项 **甲\n- 项 `乙\n- [去](https://a.b/c_d) ~~删~~ ***x*** 后\n\n尾 **“好”**的 ![图](http://x/y.png)\n',
  lists:
    '说明：\n1. 一\n2. 二\n   - 甲\n   - 乙\n\n     段\n\n3. 三\n\n   ```js\n   a\n\n   b\n   ```\n- x\n- y\n+ z\n  续\n懒续\n\n1\n2. 五\n\n    code\n\n- [ ] 做\n- [x] 完\n-\n\n  末\n',
  tables:
    '行\n| 公司 | 国家 | 数 |\n|:--|--:|:-:|\n| A GmbH |\n| B Ltd | 德国 | 5 | 多 |\n无竖线\n| `a\\|b` | **粗** |\n\n|a|b|\n|--|--x\n\n|a|\n|-|\n> 引用\n|c|d|\n|-|-|\n',
  code: '```js\nconst a = `x`;\n\n\n**b**\n- c\n```\n文\n~~~\n``` \n~~~~\n\n    缩进\n\n    码\n\n```\n没有关闭\n| a | b |\n|--|--|\n',
  'quotes and html':
    '> 一\n> - 二\n懒\n>\n> 三\n\n<div>\n**a**\n\n**b**</div>\n<!-- x\n\ny -->\n<br>文 <b>粗</b>\n\n---\n$$\nx^2\n\n$$\n',
  references:
    '见 [1] 和 [报告][r]，脚注[^n]。\n\n| a [1] |\n|--|\n| [r] |\n\n- [1]\n\n[1]: https://a.com\n"标题\n另一行"\n[r]: <b c>\n正文 [1]\n\n[^n]: 注\n\n    还是注\n\n又 [r] [x]\n',
  'line ends': '一\r\n\r\n- a\r\n- b\r\n\r\n| a | b |\r\n|--|--|\r\n| 1 | 2 |\r\n\r\n```\r\nx\r\n```\r\n',
  images:
    '![一](http://x/1.png)\n\n文 ![二](http://x/2.png) 文\n![三](http://x/3.png) ![四](http://x/4.png)\n后\n\n[\n![五](http://x/5.png)\n](http://x) **粗\n![六](http://x/6.png)\n体**\n',
  addresses:
    '见https://a.com/b_c(d)，欢迎。**www.a.com/x**后 (https://a.com/_next_/y). [https://a.com](https://b.com) <https://c.com>\n',
};

/** Finished texts with something in them that looks like an open mark. */
export const FINISHED_TEXTS = ['起订量<MOQ 时加收 10% 费用', '_info@acme.com', '[附件 1', '| 甲'];

/** The runs of a text in short: marked ones in brackets behind their kind. */
export const TEXTS_WITH_RUNS: readonly (readonly [what: string, text: string, runs: string])[] = [
  ['Chinese marks inside bold', '**重点：**内容，价格**“好”**的', 'strong[重点：]内容，价格strong[“好”]的'],
  [
    'bold words without a blank behind them',
    '**MOQ:**500 pcs, **5%**off',
    'strong[MOQ:]500 pcs, strong[5%]off',
  ],
  ['prices', '价格 $100，折后 $80，即 $x+1$ 元', '价格 $100，折后 $80，即 x+1 元'],
  ['ranges', '20~25元，100~200件，~~旧~~', '20~25元，100~200件，delete[旧]'],
  [
    'a bare address within a sentence',
    '见https://a.com/b_c(d)，欢迎。**www.a.com**后(https://a.com/_x_/y).',
    '见link https://a.com/b_c(d)[https://a.com/b_c(d)]，欢迎。' +
      'strong[link https://www.a.com[www.a.com]]后(link https://a.com/_x_/y[https://a.com/_x_/y]).',
  ],
  ['an address as the text of a link', '[https://a.com](https://b.com)', 'link https://b.com[https://a.com]'],
  ['tags and pictures within a text', '甲<b>乙</b>[1]![图](x)\n\n[1]: https://a.com', '甲乙[1]'],
  ['marks that are still open', '甲 **乙 *丙', '甲 strong[乙 emphasis[丙]]'],
  ['a link that is still open', '见[报告](https://a', '见报告'],
];
