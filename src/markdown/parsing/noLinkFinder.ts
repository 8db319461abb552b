/** The parser makes a finder of bare addresses, and never asks it: ours are found by a rule of their own. */
export function LinkifyIt(): void {}
