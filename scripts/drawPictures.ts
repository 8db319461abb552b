// Draws the app's pictures into assets/ after a change in scripts/pictures/: node scripts/run.mjs drawPictures.ts
import {mkdir, writeFile} from 'node:fs/promises';
import {dirname, join} from 'node:path';
import {chromium} from '@playwright/test';
import {brand, launcher} from './pictures/brand.ts';
import {credits} from './pictures/credits.ts';
import {fileTypes} from './pictures/fileTypes.ts';
import {glyphs, tabs} from './pictures/glyphs.ts';
import {findBrowser} from './setup.mjs';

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
  await writeFile(file, await page.screenshot({omitBackground: true}));
}
await browser.close();
