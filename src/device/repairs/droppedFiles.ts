/** A phone drops none. */
export function refuseDroppedFiles(): void {}
