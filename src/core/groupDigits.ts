/**
 * A number with its thousands apart and three decimals at most: 1234567.5 as "1,234,567.5". The engine's own formatter
 * looks through all languages when it is first asked, which keeps a cheap phone from drawing for 100 ms.
 */
export function groupDigits(value: number): string {
  const [whole = '', decimals] = String(Number(value.toFixed(3))).split('.');
  const grouped = whole.replace(/\B(?=(?:\d{3})+$)/g, ',');
  return decimals ? `${grouped}.${decimals}` : grouped;
}
