export function drawModules(modules: boolean[][], sizeOfEach: number): string | undefined {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = modules.length * sizeOfEach;
  const context = canvas.getContext('2d');
  if (!context) return undefined;
  context.fillStyle = '#ffffff';
  context.fillRect(0, 0, canvas.width, canvas.height);
  context.fillStyle = '#000000';
  modules.forEach((row, y) =>
    row.forEach((isDark, x) => {
      if (isDark) context.fillRect(x * sizeOfEach, y * sizeOfEach, sizeOfEach, sizeOfEach);
    }),
  );
  return canvas.toDataURL('image/png');
}
