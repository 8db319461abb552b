const CURRENCY = '(?:[A-Z]{0,3}[$€£¥￥] ?|[A-Z]{3} )?';
const AMOUNT = `${CURRENCY}\\d[\\d.,]*\\s?`;
const UNIT =
  /^(?:[%°℃件个台套只箱吨米元片卷包张支根双组条瓶罐桶柜天周万千公厘毫小美欧英升克]|(?:pcs?|sets?|units?|pairs?|kgs?|g|t|tons?|mt|[mck]?m[23²³]?|cbm|m?l|usd|eur|rmb|cny|days?|hours?)(?![a-z]))/i;

const COMPARISON = new RegExp(`^>(?:=|${CURRENCY}\\d)`);
const APART = new RegExp(`^>\\s+${AMOUNT}`);
/** "+ 5% 佣金" */
const ADDITION = new RegExp(`^\\+\\s+${CURRENCY}\\d`);

/** The mark with which the line begins is part of its text: "> 500 件" is an amount, "> 2024 年" a quotation. */
export function isPlainStart(line: string): boolean {
  if (COMPARISON.test(line) || ADDITION.test(line)) return true;
  const amount = APART.exec(line)?.[0];
  return amount !== undefined && UNIT.test(line.slice(amount.length));
}

/** A line of which it can't be told yet. */
export const UNDECIDED_START = new RegExp(
  `(^|\\n)[ \\t]*>\\s+(?:${AMOUNT}[A-Za-z]{0,5}|[A-Z]{0,3}[$€£¥￥]? ?)$`,
);
