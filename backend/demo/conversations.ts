import {LEAKING_VALVE} from './pictures.ts';

/** A chat as it was written: questions and answers in turn. */
export interface Talk {
  name: string;
  /** How long ago the last answer came. */
  hoursAgo: number;
  turns: [question: string, answer: string][];
  /** Sent with the first question, as SVG. */
  picture?: string;
}

export const TALKS: Talk[] = [
  {
    name: '球阀报价单模板',
    hoursAgo: 5,
    turns: [
      [
        '给德国客户的球阀报价单应该包含哪些内容？',
        `德国客户看报价单，先看**能不能直接拿去内部审批**。建议按这个顺序放：

| 栏目 | 写法 | 常见疏漏 |
|---|---|---|
| 型号与标准 | DN50 PN40，EN 17292 | 只写中文型号 |
| 材质 | 阀体 1.4408，密封 PTFE | 不写密封件材质 |
| 单价与条款 | EUR 38.50，FCA Ningbo | 没有 Incoterms 年份 |
| 交期 | 收到预付款后 25 天 | 写“尽快” |
| 有效期 | 14 天 | 不写，汇率风险自己扛 |
| 证书 | EN 10204 3.1 | 下单后才谈证书费 |

最后留一行联系人和直线电话，客户有疑问会直接打给你，而不是去问下一家。`,
      ],
      [
        '需要写海关编码吗？',
        '要写。球阀用 **8481.80**，放在型号下面一行即可。客户的货代会用它预估关税，提前写上能少一轮邮件往返。\n\n如果同一张报价单里有止回阀，它的编码是 **8481.30**，不要合并成一行。',
      ],
    ],
  },
  {
    name: '蝶阀密封材料怎么选',
    hoursAgo: 9,
    turns: [
      [
        '蝶阀的 EPDM、NBR 和 PTFE 密封分别适合什么介质？',
        `按介质选最稳妥：

- **EPDM**：水、热水、弱酸碱。**不能**用于油类。
- **NBR**：油、燃气、压缩空气。长期温度不超过 80°C。
- **PTFE**：强腐蚀介质和食品级场合，扭矩偏大，执行机构要选大一档。

客户只说“用于水处理”时，再追问一句**是否有臭氧或高浓度氯**。有的话 EPDM 会提前老化，应改用 FKM。`,
      ],
    ],
  },
  {
    name: '90 天账期怎么谈',
    hoursAgo: 27,
    turns: [
      [
        '墨西哥老客户要求把付款改成 90 天账期，怎么谈？',
        `可以谈，但不要直接答应 90 天。建议给出**三档方案**，让客户自己选：

1. 30% 预付 + 70% 见提单副本：价格不变；
2. 提单后 45 天：单价上浮 1.5%，需投信用保险；
3. 提单后 90 天：单价上浮 3.5%，并设信用额度 8 万美元。

资金成本可以这样算给客户看：

$$
成本 = 货款 \\times 年利率 \\times \\frac{90}{360}
$$

10 万美元的订单按年利率 6% 计算，90 天就是 **1500 美元**。把数字摆出来，对话会从“给不给面子”变成“谁来承担成本”。`,
      ],
      [
        '他如果坚持 90 天又不接受涨价呢？',
        '那就缩小风险，而不是缩小利润：\n\n- 只对**最近两单按时付款**的型号开放 90 天；\n- 每笔不超过 3 万美元，上一笔结清才发下一笔；\n- 书面约定逾期按日 0.05% 计息，并保留暂停发货的权利。\n\n如果这三条都不接受，说明他缺的是现金而不是账期，继续放账要谨慎。',
      ],
    ],
  },
  {
    name: 'CE 与 PED 认证流程',
    hoursAgo: 31,
    turns: [
      [
        '阀门出口欧盟，什么情况下要做 PED 认证？',
        `看**介质、口径和压力**三个条件。

- DN 25 及以下：一般按良好工程实践生产即可，**不能**贴 CE 标志；
- DN 25 以上：根据介质危险程度和 PS × DN 归入 I、II、III 类；
- II 类以上需要公告机构介入。

\`\`\`mermaid
flowchart TD
  A[确定介质组别] --> B{DN 大于 25?}
  B -- 否 --> C[良好工程实践]
  B -- 是 --> D[查类别图表]
  D --> E[I 类 自我声明]
  D --> F[II 类及以上 公告机构]
  F --> G[CE 标志与公告机构编号]
\`\`\`

把客户的最高工作压力和介质发给我，我可以帮你整理一份询问公告机构的英文邮件。`,
      ],
    ],
  },
  {
    name: '广交会客户跟进计划',
    hoursAgo: 52,
    turns: [
      [
        '广交会收了 86 张名片，怎么安排跟进？',
        `先分级，再动手，不要 86 封邮件一起发。

| 级别 | 判断标准 | 预计数量 | 跟进节奏 |
|---|---|---:|---|
| A | 谈到型号和数量 | 12 | 24 小时内发报价 |
| B | 拿走样本、问过证书 | 30 | 3 天内发对照表 |
| C | 只换名片 | 44 | 每月一封行业简报 |

**今天就能做的事**：在 A 类客户的邮件里附上展位合影，标题写“Booth 12.1 + 他的公司名”。对方一天收几十封邮件，照片能让他立刻想起你。`,
      ],
      [
        '帮我写给 A 类客户的第一封邮件',
        `> **Subject:** Booth 12.1, prices for your DN80 and DN100 butterfly valves
>
> Dear Mr. Whitaker,
>
> It was good to meet you in Guangzhou. As promised, the prices for DN80 and DN100 are attached, with the EPDM and PTFE seats side by side.
>
> Both sizes can leave our factory in 25 days. Shall I reserve the October slot for you?
>
> Best regards,
> Lin Xiaozhou

最后一句是**可以用“是”来回答的问题**，比“期待您的回复”更容易得到回应。`,
      ],
    ],
  },
  {
    name: '阀门漏水投诉处理',
    hoursAgo: 75,
    picture: LEAKING_VALVE,
    turns: [
      [
        '客户说收到的闸阀有 6 只漏水，情绪很激动，怎么回复？',
        `先解决他的现场问题，再讨论责任。

**两小时内回复三件事**

1. 确认已收到，并给出你的手机号；
2. 请他提供铭牌照片、漏点视频和安装扭矩；
3. 明确补救：6 只替换件今天备货，空运费先由我们承担。

> Dear Mr. Nkosi,
>
> I am sorry that six valves leak on your site. Replacements are being packed today and will leave by air tomorrow, at our cost.
>
> To find the cause, please send me a photo of the nameplates and a short video of the leak. I will call you at 15:00 your time.

随后在内部按 **8D** 流程查原因。漏点在中法兰，多半是运输后螺栓松动；漏点在阀座，再查试压记录。`,
      ],
    ],
  },
  {
    name: 'FOB 与 CIF 的选择',
    hoursAgo: 98,
    turns: [
      [
        '客户问能不能从 FOB 改成 CIF，有什么风险？',
        `可以改，注意**风险转移点没有变**：两者都是货物装船后风险归买方。CIF 只是由你代付运费和保险。

- 报价要把运费波动算进去，建议有效期改为 7 天；
- 保险按货值 **110%** 投保；
- 旺季运费上涨快，可以写“运费按实际订舱日结算”。

如果目的港是阿比让、拉各斯这类滞港多的港口，建议坚持 FOB，让客户指定货代。`,
      ],
    ],
  },
  {
    name: '不锈钢 304 和 316 的区别',
    hoursAgo: 120,
    turns: [
      [
        '怎么向客户解释 316 比 304 贵的原因？',
        '一句话：**316 多了 2% 到 3% 的钼，能抵抗氯离子腐蚀。**\n\n面向不同客户可以换种说法：\n\n- 海边项目：304 两年可能出现点蚀，316 通常能用十年以上；\n- 食品厂：清洗剂含氯，316 能减少返锈；\n- 室内淡水：304 就够了，没有必要多花约 25% 的钱。\n\n主动告诉客户“这里不需要 316”，往往比多卖一档材料更能赢得下一单。',
      ],
    ],
  },
  {
    name: '执行机构扭矩计算',
    hoursAgo: 143,
    turns: [
      [
        'DN200 的蝶阀应该配多大扭矩的电动执行机构？',
        `先查阀门的最大扭矩，再乘安全系数：

$$
T_{执行机构} = T_{阀门} \\times 1.3
$$

DN200、PN16、EPDM 密封的蝶阀，启闭扭矩约 **240 N·m**，所以应选 312 N·m 以上，标准规格取 **400 N·m**。

下面两种情况要把系数提高到 1.5：

- 介质含颗粒，或长期不动作；
- 现场电压不稳，低于额定值 10%。`,
      ],
    ],
  },
  {
    name: '信用证软条款审核',
    hoursAgo: 168,
    turns: [
      [
        '这个信用证条款有没有问题：货物须经申请人代表验货并签发检验证书后方可议付？',
        `有问题，这是典型的**软条款**：能不能收款取决于买方是否派人、是否签字。

**建议修改为**

> Inspection certificate issued by SGS or Bureau Veritas at the port of loading.

由第三方检验，费用可以各付一半。如果客户坚持自己验货，就加上一句“申请人在收到通知后 7 天内未验货，视为验货合格”。

修改未确认前，先不要安排生产。`,
      ],
    ],
  },
  {
    name: '国际站标题优化',
    hoursAgo: 190,
    turns: [
      [
        '帮我优化这个产品标题：High Quality Hot Sale Stainless Steel Ball Valve Factory Price',
        `买家不会搜索 “High Quality” 或 “Hot Sale”。把位置让给**规格词**：

1. \`DN50 Stainless Steel Ball Valve 316 PN40 Flanged with ISO 5211 Pad\`
2. \`2 Piece 316 Ball Valve 1000 WOG NPT Thread for Oil and Gas\`
3. \`3 Way Stainless Steel Ball Valve T Port with Pneumatic Actuator\`

同一产品发三个链接，分别覆盖法兰、螺纹和带执行机构的需求，两周后保留点击率最高的一个。`,
      ],
    ],
  },
  {
    name: '验厂准备清单',
    hoursAgo: 215,
    turns: [
      [
        '波兰客户下周三来验厂，需要准备什么？',
        `按客户走动的路线准备，不容易遗漏。

**会议室（20 分钟）**
- [x] 公司介绍，不超过 12 页
- [ ] ISO 9001 与 PED 证书原件
- [ ] 波兰语欢迎词

**车间（60 分钟）**
- [ ] 试压台现场演示一只 DN100
- [ ] 每个工位贴作业指导书
- [ ] 不合格品区有标识、有记录

**仓库（15 分钟）**
- [ ] 准备他上次订购的型号，便于当场核对

安排一位工程师全程陪同。客户临时提出的技术问题，当场回答比事后补资料更有说服力。`,
      ],
    ],
  },
  {
    name: '客户说价格太高',
    hoursAgo: 240,
    turns: [
      [
        '客户说同行便宜 12%，要不要降价？',
        `先弄清楚**他在比较什么**。12% 的差距通常来自三处：壁厚、密封件和证书。

可以这样回：

> Thank you for being open about the price. May I ask whether the other offer includes 3.1 certificates and a PTFE seat? If not, I can quote the same specification, so you compare like with like.

得到答案后再选择：

1. 规格相同：让 3%，换更大的数量或更短的账期；
2. 规格不同：给出一个“简配版”，把选择权交给他；
3. 只是试探：保持价格，缩短交期。`,
      ],
    ],
  },
  {
    name: '木箱包装与熏蒸',
    hoursAgo: 262,
    turns: [
      [
        '发澳大利亚的木箱必须熏蒸吗？',
        '使用实木就必须处理，并加盖 **IPPC（ISPM 15）** 标识，热处理 HT 或熏蒸 MB 都可以。\n\n更省事的做法是改用**胶合板箱**，不需要熏蒸，重量也轻 20% 左右。\n\n澳大利亚检疫严格，箱内不要使用稻草、旧报纸作填充，鞋印带泥土也可能被要求重新清洁。',
      ],
    ],
  },
  {
    name: '催收尾款邮件',
    hoursAgo: 290,
    turns: [
      [
        '尾款逾期 18 天了，写一封不伤感情的催款邮件',
        `> **Subject:** Invoice HY-2093, balance due
>
> Dear Ms. Carvalho,
>
> I hope the valves arrived in good order. Our records show that the balance of USD 18,460 was due on the 3rd.
>
> Could you let me know the payment date, or tell me if a document is missing on our side? The next shipment is ready and I would like to release it this week.

最后一句**把付款和他的利益联系在一起**，比强调逾期更有效。如果三天没有回复，改为电话联系财务，而不是采购。`,
      ],
    ],
  },
  {
    name: 'API 607 防火测试说明',
    hoursAgo: 318,
    turns: [
      [
        '用客户能听懂的话解释 API 607',
        '**API 607 证明阀门被火烧 30 分钟后，仍然能基本关住。**\n\n测试时阀门处于关闭状态，火焰温度 750 到 1000°C，烧完后再测内漏和外漏。软密封会被烧毁，靠金属密封面兜底。\n\n对客户的意义是：火灾时管道里的油气不会继续给火“添柴”。炼厂、加油站和船舶通常强制要求，水处理项目不需要。',
      ],
    ],
  },
  {
    name: '样品费用怎么收',
    hoursAgo: 345,
    turns: [
      [
        '新客户要 5 只样品，样品费和运费谁出？',
        `建议：**样品费收，运费到付，下单后全额返还样品费。**

- 愿意付样品费的客户，成交率明显更高；
- 5 只可以减到 2 只，覆盖最大和最小口径就够测试；
- 返还写进形式发票：*Sample cost will be deducted from the first order over USD 5,000.*

老客户测试新产品可以全部免费，把它当成一次产品推广。`,
      ],
    ],
  },
  {
    name: '船期延误如何解释',
    hoursAgo: 378,
    turns: [
      [
        '船公司跳港，货要晚 12 天到，怎么告诉客户？',
        `**今天就说**，并且带着方案说。

> The carrier has skipped Hamburg on this voyage. Your container will arrive on the 24th instead of the 12th.
>
> Two options: we can ship the 40 most urgent valves by air this week, freight shared equally, or keep everything on the vessel and we extend your payment term by 12 days.

客户最怕的不是延误，而是他的客户先知道了延误。`,
      ],
    ],
  },
  {
    name: '年度客户盘点',
    hoursAgo: 420,
    turns: [
      [
        '年底了，怎么盘点客户？',
        `用两个问题把客户放进四个格子：**今年买得多不多？明年会不会更多？**

| | 增长中 | 持平或下降 |
|---|---|---|
| **采购额高** | 重点投入，安排拜访 | 防守，了解竞争对手 |
| **采购额低** | 培育，给样品和账期 | 标准化服务，减少人工 |

每格挑一位客户打电话，问同一个问题：“明年哪个项目最需要我们？”四个电话，比一份表格更能看清明年。`,
      ],
    ],
  },
  {
    name: '印尼 SNI 认证',
    hoursAgo: 470,
    turns: [
      [
        '阀门出口印尼一定要 SNI 吗？',
        '不一定。目前 SNI 强制目录主要覆盖**燃气用低压阀和部分水暖产品**，工业法兰阀门多数不在其中。\n\n稳妥的做法是请进口商用 HS 编码在当地系统里查询一次，并要求书面确认。目录每年都有调整，半年前的结论不要直接沿用。\n\n另外，印尼清关要求**装运前检验（VO）** 的品类较多，订舱前就要预约，通常需要 5 到 7 个工作日。',
      ],
    ],
  },
  {
    name: '报价汇率风险',
    hoursAgo: 520,
    turns: [
      [
        '人民币波动大，美元报价怎么留余地？',
        `三种办法，可以同时使用：

1. **缩短有效期**：从 30 天改为 10 天；
2. **约定区间**：汇率波动超过 2% 时双方各承担一半；
3. **锁汇**：收到预付款后，对尾款做远期结汇。

以 20 万美元订单为例，汇率从 7.20 变为 7.05，少收 **3 万元人民币**，约等于这单一半的利润。大额订单建议一定锁汇。`,
      ],
    ],
  },
  {
    name: 'DN 与英寸对照',
    hoursAgo: 590,
    turns: [
      [
        '给我一张 DN 和英寸的对照表',
        `| DN | 英寸 | 管外径（mm） |
|---:|---:|---:|
| 15 | 1/2" | 21.3 |
| 25 | 1" | 33.4 |
| 50 | 2" | 60.3 |
| 80 | 3" | 88.9 |
| 100 | 4" | 114.3 |
| 150 | 6" | 168.3 |
| 200 | 8" | 219.1 |
| 300 | 12" | 323.9 |

注意：**DN65 对应 2½"**，美国客户很少使用，报价前最好确认一下。`,
      ],
      [
        'PN16 和 Class 150 可以互换吗？',
        '**不能直接互换。** 压力接近，但法兰的螺栓孔数量和中心圆直径不同，装不上。\n\n- PN16 DN100：8 个孔，中心圆 180 mm\n- Class 150 4"：8 个孔，中心圆 190.5 mm\n\n客户现场混用两种标准时，可以推荐**多标准钻孔**的对夹式蝶阀。',
      ],
    ],
  },
];
