let answer: boolean | undefined;

/** Windows and a bare Linux draw two letters or two boxes in place of a flag, in the black of the text. */
function drawsFlagInColour(): boolean {
  const canvas = document.createElement('canvas').getContext('2d');
  if (!canvas) return false;
  canvas.font = '16px sans-serif';
  canvas.fillText('🇨🇳', 0, 16);
  // Red, green, blue and opacity of each point.
  return canvas.getImageData(0, 0, 20, 20).data.some((value, place) => place % 4 === 0 && value > 128);
}

export const hasFlagEmoji = (): boolean => (answer ??= drawsFlagInColour());
