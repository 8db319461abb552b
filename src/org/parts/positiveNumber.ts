/** A number as people enter it, also in the full width of Chinese signs or with the "1,000" that the app shows. */
export const readNumber = (text: string): number =>
  Number(text.normalize('NFKC').replace(/(\d),(?=\d{3}(\D|$))/g, '$1'));

/** The number above 0 that a whole text reads as, or nothing. */
export function positiveNumber(text: string): number | undefined {
  const value = readNumber(text);
  return Number.isFinite(value) && value > 0 ? value : undefined;
}
