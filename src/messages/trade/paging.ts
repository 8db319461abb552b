export const TENDATA_PAGE_SIZE = 10;

export const clamp = (value: number, min: number, max: number) => Math.min(Math.max(value, min), max);

export const countPages = (total: number) => Math.max(1, Math.ceil(total / TENDATA_PAGE_SIZE));

/** Such as "11-20 / 34". */
export function getPageRangeText(total: number, page: number): string {
  const first = (page - 1) * TENDATA_PAGE_SIZE + 1;
  return `${first}-${Math.min(page * TENDATA_PAGE_SIZE, total)} / ${total}`;
}
