/** A browser scales the whole page, never the texts alone. */
export function switchFontScalingOff(): void {}
