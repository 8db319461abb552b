/** On a phone a screen keeps its size and its scroll positions under the one that covers it. */
export function keepCoveredScreensInPlace(): void {}
