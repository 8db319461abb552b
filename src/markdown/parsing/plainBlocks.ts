const CURRENCY = '(?:[A-Z]{0,3}[$€£¥￥]\\s?|[A-Z]{3}\\s)?';
const UNIT =
  '(?:%|°|℃|(?:pcs?|sets?|units?|pairs?|kgs?|g|t|tons?|mt|[mck]?m[23²³]?|cbm|m?l|usd|eur|rmb|cny|days?|hours?)\\b|' +
  '[件个台套只箱吨米元片卷包张支根双组条瓶罐桶柜天周万千公厘毫小美欧英升克])';

/** ">500 件" and "> 500 件" are amounts, "> 2024 年" is a quotation. */
const COMPARISON = new RegExp(`^>=?${CURRENCY}\\d|^>=?\\s*${CURRENCY}\\d[\\d.,]*\\s?${UNIT}|^>=`, 'i');
/** "+ 5% 佣金" */
const ADDITION = new RegExp(`^\\+\\s+${CURRENCY}\\d`);

/** The mark with which the line begins is part of its text. */
export const isPlainStart = (line: string) => COMPARISON.test(line) || ADDITION.test(line);

/** A line of which it can't be told yet. */
export const UNDECIDED_START = new RegExp(`(^|\\n)([ \\t]*)>\\s+${CURRENCY}[\\d.,]*\\s?[a-z]{0,4}$`, 'i');
