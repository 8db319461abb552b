const FIRST = '你能帮我做什么';

// Sent as they stand, the blanks at their ends included.
const BACKGROUND_CHECKS = [
  '从多个维度对以下公司进行全面的背景调查：Relaxdays ',
  '从多个维度对以下公司进行全面的背景调查：Utopia Deals',
  '从多个维度对以下公司进行全面的背景调查：CONDA ART MATERIALS BANGLADESH CO., LTD',
];
const PROSPECT_SEARCHES = [
  '帮我挖掘5家潜在客户，行业信息如下：需要购买活塞杆镀铬棒，中小型的油缸制造商 ，需要有在中国购买记录的',
  '帮我挖掘10家潜在客户，行业和地区信息如下：印度尼西亚地区需要购买 hscode 48101990 的活跃进口商',
  '我是一家领先的NOx传感器、尿素泵及废气处理系统等产品的制造商，需要挖掘国家西班牙的相关汽车零部件采购商等潜在客户，同时需要关键采购人的联系方式',
];

const oneOf = (texts: readonly string[]) => texts[Math.floor(Math.random() * texts.length)] ?? '';

/** Questions that a new user can begin with. */
export const drawSamplePrompts = (): string[] => [FIRST, oneOf(BACKGROUND_CHECKS), oneOf(PROSPECT_SEARCHES)];
