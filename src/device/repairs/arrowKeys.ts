/** Phones have no keys to choose with. */
export function letArrowsChoose(): void {}
