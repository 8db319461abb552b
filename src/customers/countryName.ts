import {countryFlagNameMap} from '@/ui/pictures/CountryFlag';

/** Where buyers sit too, though the flags' own table has no name for it. */
const FURTHER_NAMES = new Map([
  ['za', '南非'],
  ['kh', '柬埔寨'],
  ['ye', '也门'],
  ['bn', '文莱'],
  ['so', '索马里'],
  ['sl', '塞拉利昂'],
  ['sc', '塞舌尔'],
  ['tl', '东帝汶'],
  ['kp', '朝鲜'],
  ['ag', '安提瓜和巴布达'],
  ['aw', '阿鲁巴'],
  ['cw', '库拉索'],
  ['ky', '开曼群岛'],
  ['bm', '百慕大'],
  ['vg', '英属维尔京群岛'],
  ['vi', '美属维尔京群岛'],
  ['gi', '直布罗陀'],
  ['gl', '格陵兰'],
  ['fo', '法罗群岛'],
  ['gf', '法属圭亚那'],
  ['gp', '瓜德罗普'],
  ['mq', '马提尼克'],
]);

/** The Chinese name for a code in lower case; none for one that nobody knows. */
export const countryNameOf = (code: string): string | undefined =>
  countryFlagNameMap[code] ?? FURTHER_NAMES.get(code);
