export const TENDATA_PAGE_SIZE = 10;

export const countPages = (total: number) => Math.max(1, Math.ceil(total / TENDATA_PAGE_SIZE));
