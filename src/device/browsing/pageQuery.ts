/** A phone's app has no address. */
export const readPageQuery = (_name: string): string => '';

export function removePageQuery(_name: string): void {}
