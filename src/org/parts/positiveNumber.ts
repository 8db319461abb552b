/** The number above 0 that a whole text reads as, or nothing. */
export function positiveNumber(text: string): number | undefined {
  const value = Number(text);
  return Number.isFinite(value) && value > 0 ? value : undefined;
}
