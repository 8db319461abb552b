import {diagramWords} from './diagramWords';

it.each([
  [
    'the steps of a plan, with the words on its arrows',
    `flowchart LR
      A[第 1 天 开发信] --> B{3 天内回复?}
      B -- 是 --> C["发送报价 (EXW)"]
      B -->|否| D((第 5 天 电话)) --> E & F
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
    'gantt\n title 交期\n dateFormat YYYY-MM-DD\n section 生产\n 备料 :done, a1, 2026-01-05, 5d\n 装配 :2026-01-10, 30d',
    ['交期', '备料：2026-01-05, 5d', '装配：2026-01-10, 30d'],
  ],
  ['the points of a map', 'mindmap\n  root((客户))\n    德国\n    意大利', ['客户', '德国', '意大利']],
])('tells %s', (_what, source, words) => {
  expect(diagramWords(source)).toEqual(words);
});
