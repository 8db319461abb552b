// Takes the pictures of the README from the running app: node scripts/run.mjs takeScreens.ts
import {mkdirSync} from 'node:fs';
import {join} from 'node:path';
import {startBackend} from '../backend/server.ts';
import {openProfile} from '../e2e/fixtures.ts';
import {openPhoneBrowser, signIn} from '../e2e/phone.ts';
import {plantSession, WIDE} from '../e2e/web.ts';
import {buildApp} from './buildApp.ts';
import {EVERYTHING_ON, settingsScript} from './localSettings.ts';
import {serveFolder} from './staticSite.ts';

const FOLDER = join(import.meta.dirname, '../docs/screens');

const serve = async (build: 'phone' | 'web') =>
  serveFolder(await buildApp(build, {quiet: true}), 0, {script: settingsScript(EVERYTHING_ON)});
const [site, webSite] = await Promise.all([serve('phone'), serve('web')]);
const backend = await startBackend({controls: true, pace: 0.2});
const context = await openPhoneBrowser(site.url, backend.port);
const page = await context.newPage();
mkdirSync(FOLDER, {recursive: true});

async function take(name: string, shown = page) {
  // Pictures and sheets settle first.
  await shown.waitForTimeout(1500);
  await shown.screenshot({path: join(FOLDER, `${name}.png`)});
}

await signIn(page);
await page.getByPlaceholder(/输入公司名/).fill('帮我找几家德国做工业阀门的进口商');
await page.keyboard.press('Enter');
await page.getByText('解锁邮箱').waitFor();
await take('answer');
await page.getByRole('button', {name: '返回'}).first().click();
await take('chats');
await page.getByText('潜客', {exact: true}).click();
await take('customers');
await page.getByText('文件', {exact: true}).click();
await page
  .getByText(/背调报告/)
  .first()
  .click();
await take('report');

const desk = await (await openProfile(context.browser()!, {viewport: WIDE, baseURL: webSite.url})).newPage();
await plantSession(desk, backend.controls!.signIn());
await desk.goto('/chat');
await desk.getByText('德国球阀客户挖掘').first().click();
await desk.getByRole('complementary').last().waitFor();
await desk.waitForTimeout(1000);
await take('wide', desk);

await context.browser()?.close();
await backend.stop();
site.close();
webSite.close();
