import {diagramWords} from './diagramWords';

it.each([
  [
    'the steps of a plan, with the words on its arrows',
    `flowchart LR
      A[第 1 天 开发信] --> B{3 天内回复?}
      B -- 是 --> C[发送报价 (EXW)]
      B -->|否| D([第 5 天 电话]) --> E & F
      style A fill:#fff`,
    [
      '第 1 天 开发信 → 3 天内回复?',
      '3 天内回复? → （是）发送报价 (EXW)',
      '3 天内回复? → （否）第 5 天 电话 → E、F',
    ],
  ],
  [
    'the shares of a pie',
    'pie title 进口金额\n  "德国" : 42\n  "意大利" : 8',
    ['进口金额', '德国：42', '意大利：8'],
  ],
  [
    'who says what to whom',
    'sequenceDiagram\nparticipant B as Bob\nBob->>+Anna: 要样品\nAnna-->>-B: 周五寄出',
    ['Bob → Anna：要样品', 'Anna → Bob：周五寄出'],
  ],
  [
    'the dates of a schedule',
    'gantt\n title 交期\n dateFormat YYYY-MM-DD\n section 生产\n 备料 :done, a1, 2026-01-05, 5d\n 装配 :after a1, 2w',
    ['交期', '生产', '备料：2026-01-05，5 天', '装配：备料之后，2 周'],
  ],
  [
    'the points of a map',
    'mindmap\n  root((客户))\n    德国\n    ["Acme (DE)"]',
    ['客户', '德国', 'Acme (DE)'],
  ],
  [
    'the groups of a plan, whatever stands in its texts, and nothing of its look',
    `---
title: 跟进计划
---
%%{init: {
  "theme": "base"
}}%%
graph TD;
  subgraph w1 [第一周]
    A["客户 & 竞品; 价格"]:::hot
    buyer-1(["Acme<br/>DE"])
  end
  A--寄样---buyer-1;
  buyer-1 -.-> B[("存档")] & C@{ shape: rect, label: "完" }
  classDef hot fill:#fff`,
    ['跟进计划', '第一周', '客户 & 竞品; 价格 → （寄样）Acme DE', 'Acme DE → 存档、完'],
  ],
  [
    'how a deal goes',
    'stateDiagram-v2\n [*] --> 询盘\n state "已 签约" as s1\n 询盘 --> s1: 付款\n s1 --> [*]',
    ['● → 询盘', '询盘 → 已 签约：付款', '已 签约 → ●'],
  ],
  [
    'where customers stand',
    'quadrantChart\n x-axis 低价值 --> 高价值\n quadrant-1 优先跟进\n Acme: [0.8, 0.6]',
    ['低价值 高价值', '优先跟进', 'Acme 0.8, 0.6'],
  ],
  ['the words of an unknown kind', 'erDiagram\n  买家 ||--|{ 订单 : "下单"', ['买家 订单 下单']],
])('tells %s', (_what, source, words) => {
  expect(diagramWords(source)).toEqual(words);
});
