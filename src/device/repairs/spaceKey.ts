/** Phones have no keys to press with. */
export function letSpaceKeyPress(): void {}
