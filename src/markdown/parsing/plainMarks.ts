// Sellers write "60*40 cm", "$5", "10~20", "A_304" and "<First Name>" in the middle of markdown. Which marks belong to
// such a text is told by what stands right beside them, so that it is the same for a text that is still being written.

/** So many characters on each side of a mark have a say in how it is read. */
export const BESIDE = 12;
const LINE = 200;

const LATIN_END = /[\dA-Za-z\u0370-\u03ff]$/;
const LATIN_START = /^[\dA-Za-z\u0370-\u03ff]/;
const WORD_END = /[\p{L}\p{N}]$/u;
const WORD_START = /^[\p{L}\p{N}]/u;
/** "60", "60 cm", "15.6″", "20个" */
const QUANTITY_END = /\d\s?(?:[a-z%°℃'"′″]{0,3}|[\u4e00-\u9fff]{1,2})\s?$/i;
const AMOUNT_START = /^\s?[-+±]?(?:[A-Z]{0,3}[$€£¥￥])?\d/;
/** What is multiplied in words, as in "长*宽*高" and "单价*数量". */
const MEASURE_END = /[长宽高厚深径重量价数率额积费值箱件]$/;
const MEASURE_START = /^[\u4e00-\u9fff(（\d]/;
/** "(1+13%)" */
const SUM_START = /^[(（][^()（）\n]*[-+*/×]/;

/** The line has a pair of marks open, so that the next pair closes it. */
const OPEN_PAIR = {
  '*': /(?:^|[^\d*])\*\*(?=[^\s*])(?:(?!\*\*).)*$/,
  '~': /(?:^|[^\d~])~~(?=[^\s~])(?:(?!~~).)*$/,
} as const;

function isPair(text: string, pos: number, mark: '*' | '~', before: string, after: string) {
  if (!/\d$/.test(before) || !/^[$€£¥￥]?\d/.test(after)) return false;
  const near = text.slice(Math.max(0, pos - LINE), pos);
  return !OPEN_PAIR[mark].test(near.slice(near.lastIndexOf('\n') + 1));
}

function isTimes(before: string, after: string) {
  return (
    (LATIN_END.test(before) && LATIN_START.test(after)) ||
    (QUANTITY_END.test(before) && AMOUNT_START.test(after)) ||
    (/[)）]$/.test(before) && /^[\dA-Za-z(（]/.test(after)) ||
    (/[^\s*]$/.test(before) && SUM_START.test(after)) ||
    (MEASURE_END.test(before) && MEASURE_START.test(after))
  );
}

const SURNAME =
  '[王李张刘陈杨黄赵吴周徐孙马朱胡郭何林罗郑梁谢宋唐许韩冯邓曹彭曾肖田董袁潘于蒋蔡余杜叶程苏魏吕丁任沈姚卢姜崔钟谭陆汪范石廖贾韦方邹孟熊秦邱尹薛闫段侯陶黎贺顾郝龚邵钱严覃戴莫孔]';
const AND = '[和与及或跟同]';
const SURNAME_END = new RegExp(`(?:^|[^*])${SURNAME}$`);
const BEHIND_MASK = new RegExp(`^(?:${AND}(?:$|${SURNAME}(?:$|\\*))|先$|女$|先生|女士)`);
const SECOND_NAME_END = new RegExp(`${SURNAME}\\*{1,2}${AND}${SURNAME}$`);

/** "张**和李**", "王**女士": names whose other letters are hidden. */
const isMask = (before: string, after: string) =>
  (SURNAME_END.test(before) && BEHIND_MASK.test(after)) || SECOND_NAME_END.test(before);

/** Whether the run of equal marks at this place is part of the text, whatever stands further off. */
export function isPlainRun(text: string, pos: number, length: number): boolean {
  const mark = text[pos];
  const before = text.slice(Math.max(0, pos - BESIDE), pos);
  const after = text.slice(pos + length, pos + length + BESIDE);
  switch (mark) {
    case '*':
      // "138****8000"
      if (length > 3) return true;
      if (length === 3) return LATIN_END.test(before) && LATIN_START.test(after);
      if (isMask(before, after)) return true;
      return length === 2 ? isPair(text, pos, mark, before, after) : isTimes(before, after);
    case '_':
      return length > 3 || (WORD_END.test(before) && WORD_START.test(after));
    case '~':
      return length === 2 && isPair(text, pos, mark, before, after);
    default:
      return false;
  }
}
