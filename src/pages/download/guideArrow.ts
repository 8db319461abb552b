export const GUIDE_BOX_WIDTH = 220;

/** From the top of the guide's box to the browser's menu in the upper right corner. */
export function buildWechatGuideArrow(width: number) {
  const [bubbleTop, bubbleRight] = [96, 10];
  const from = width - bubbleRight - GUIDE_BOX_WIDTH / 2;
  const to = width - 26;
  return {
    bubbleTop,
    bubbleRight,
    dashedPath: `M ${from} 96 L ${from} 80 A 8 8 0 0 1 ${from + 8} 72 L ${to - 8} 72 A 8 8 0 0 0 ${to} 64 L ${to} 56`,
    arrowHeadPath: `M ${to} 48 L ${to - 6} 56 L ${to + 6} 56 Z`,
  };
}
