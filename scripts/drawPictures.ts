// Draws the app's pictures into assets/ after a change in scripts/pictures/: node scripts/run.mjs drawPictures.ts
import {mkdir, writeFile} from 'node:fs/promises';
import {dirname, join} from 'node:path';
import {chromium} from '@playwright/test';
import {brand, launcher} from './pictures/brand.ts';
import {credits} from './pictures/credits.ts';
import {fileTypes} from './pictures/fileTypes.ts';
import {glyphs, tabs} from './pictures/glyphs.ts';
import {packPicture} from './pictures/packPicture.ts';
import {findBrowser} from './setup.mjs';

/** Runs in the page, which can read what it has drawn. */
async function readPixels(picture: string): Promise<number[]> {
  const image = new Image();
  image.src = `data:image/png;base64,${picture}`;
  await image.decode();
  const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
  canvas.drawImage(image, 0, 0);
  return [...new Uint32Array(canvas.getImageData(0, 0, image.width, image.height).data.buffer)];
}

const assets = join(import.meta.dirname, '../assets');
const browser = await chromium.launch({executablePath: findBrowser()});
const page = await browser.newPage();

for (const {path, width, height, scale, drawing, grid} of [
  ...brand,
  ...launcher,
  ...credits,
  ...fileTypes,
  ...glyphs,
  ...tabs,
]) {
  const size = {width: width * scale, height: height * scale};
  await page.setViewportSize(size);
  await page.setContent(
    `<body style="margin:0;background:none"><svg xmlns="http://www.w3.org/2000/svg" style="display:block"
      width="${size.width}" height="${size.height}" viewBox="${grid ?? `0 0 ${width} ${height}`}">${drawing}</svg>`,
  );
  const file = join(assets, path);
  await mkdir(dirname(file), {recursive: true});
  const picture = await page.screenshot({omitBackground: true});
  const pixels = await page.evaluate(readPixels, picture.toString('base64'));
  await writeFile(file, packPicture(Uint32Array.from(pixels), size.width) ?? picture);
}
await browser.close();
