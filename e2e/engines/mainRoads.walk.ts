import {writeFile} from 'node:fs/promises';
import {join} from 'node:path';
import {expect, test} from '@playwright/test';
import {NEWCOMER_PHONE} from '../../backend/demo/newcomer.ts';
import {startBackend, type BackendControls} from '../../backend/server.ts';
import {EVERYTHING_ON, settingsScript} from '../../scripts/localSettings.ts';
import {findFirefox} from '../../scripts/setup.mjs';
import {serveFolder} from '../../scripts/staticSite.ts';
import {NARROW, WIDE} from '../web.ts';
import {openFirefox} from './firefox.ts';
import {handsOf, isShown, KEEP_PROBLEMS} from './steps.ts';
import {findWebKit, openWebKit} from './webkit.ts';

const ENGINES = [
  ['Firefox', findFirefox(), openFirefox],
  ['WebKit', findWebKit(), openWebKit],
] as const;

const MAILBOX = 'html@x.cn';

const ANSWER = `找到三家采购商：

| 公司 | 国家 | 最近采购 |
|---|---|---|
| Nordwind Armaturen und Industriebedarf Gesellschaft mbH | 德国 | 2025-11-18 |
| Acme | 法国 | 2025-10-02 |

\`\`\`mermaid
graph LR
  A[筛选买家] --> B[发送开发信]
\`\`\`

以上。`;

function prepare(backend: BackendControls) {
  const {state} = backend;
  // No announcement: it would cover whatever shows at that moment.
  backend.reply('GET /notification', {json: {notification: null}});
  const {user_id} = state.demoUser;
  const long = state.chats.insert({name: '很长的对话', user_id});
  for (let number = 1; number <= 60; number += 1) {
    state.messages.insert({chat_id: long.id, message: `第 ${number} 问`});
    state.messages.insert({
      chat_id: long.id,
      type: 'SYSTEM',
      message: `第 ${number} 答\n\n${'球阀。'.repeat(60)}`,
    });
  }
  const file = state.files.all().findLast(({user_id: owner, meta}) => owner === user_id && !meta.type)!;
  file.meta.file_name = '阀门行情.md';
  const {id: account_id} = state.mailAccounts.insert({
    user_id,
    email: MAILBOX,
    folders: [{name: 'INBOX', selectable: true}],
  });
  state.mails.insert({
    account_id,
    from: 'Li Wei <li@x.cn>',
    subject: '报价',
    body_html: '<h1>USD 5.00</h1>'.repeat(5),
  });
  const card = {id: 1, user_id, display_name: 'Nordwind'};
  backend.scriptAnswer('any', {
    steps: [{event: {type: 'company_basic', v: card}}, {event: {type: 'f', v: ANSWER}}],
  });
}

/** Runs in the page. What is inside such a frame is closed to it. */
const isFrameShown = () =>
  [...document.querySelectorAll('iframe')].some(frame => frame.getBoundingClientRect().height > 60);

/** Runs in the page: the cells of a row that do not begin at one height. */
function unevenRows(): string[] {
  return [...document.querySelectorAll('[role=row]')].flatMap(row => {
    const cells = [...row.querySelectorAll('[role=cell], [role=rowheader], [role=columnheader]')];
    const tops = new Set(cells.map(cell => Math.round(cell.getBoundingClientRect().top)));
    return tops.size > 1 ? [`${row.textContent}: ${[...tops].join(', ')}`] : [];
  });
}

// Their drivers now and then hang as they start.
test.describe.configure({retries: 2});

for (const [name, found, open] of ENGINES) {
  for (const size of [NARROW, WIDE]) {
    test(`the main roads in ${name}, ${size.width} wide`, async ({}, testInfo) => {
      test.skip(!found, `${name} is not on this machine`);
      test.setTimeout(120_000);
      const isNarrow = size === NARROW;
      const backend = await startBackend({controls: true, pace: 0.1});
      const controls = backend.controls!;
      prepare(controls);
      const settings = settingsScript({
        ...EVERYTHING_ON,
        EXPO_PUBLIC_SSE_BASE_URL: `${backend.url}/web`,
        EXPO_PUBLIC_SUPABASE_URL: backend.url,
        EXPO_PUBLIC_DIAGRAM_LIBRARY_URL: `${backend.url}/vendor/mermaid-11.12.3.min.js`,
        EXPO_PUBLIC_FLAG_IMAGE_URL: `${backend.url}/vendor/flags`,
      });
      const site = await serveFolder(join(import.meta.dirname, '../../dist/web'), 0, {
        script: settings + KEEP_PROBLEMS,
      });
      const visitor = await open(size);
      const {until, see, press, swipe, findFaults} = handsOf(visitor);

      const takePicture = async (title: string) =>
        writeFile(testInfo.outputPath(`${title}.png`), await visitor.picture());

      const signIn = async (phone: string) => {
        await visitor.goTo(`${site.url}/login`);
        if (isNarrow) await press('手机号登录');
        await press('请输入手机号', 'input');
        await visitor.type(phone);
        await visitor.ask(() =>
          document.querySelector<HTMLElement>('[role=checkbox][aria-checked=false]')?.click(),
        );
        await visitor.key('Enter');
        await until('the field for the code', () =>
          visitor.ask(() => document.activeElement?.getAttribute('aria-label') === '验证码'),
        );
        await visitor.type('123456');
        await until('the way in', () => visitor.ask(() => location.pathname === '/chat'));
      };
      const road = (title: string, walk: () => Promise<void>) =>
        test.step(title, async () => {
          await walk();
          expect(await findFaults(), title).toEqual([]);
          if (process.env.PICTURES) await takePicture(title);
        });

      try {
        await road('a shared link, signed out', async () => {
          const {hash} = controls.state.sharings.all()[0]!;
          await visitor.goTo(`${site.url}/sharing?sharing_hash=${hash}`);
          await see('帮我背调');
        });
        await road('a legal text, by keys alone', async () => {
          await visitor.goTo(`${site.url}/terms`);
          await see('用户服务协议');
          await visitor.key('PageDown');
          await until('the next page', () =>
            visitor.ask(() => [...document.querySelectorAll('*')].some(({scrollTop}) => scrollTop > 0)),
          );
        });
        await road('the code for a payment', async () => {
          await signIn(NEWCOMER_PHONE);
          await visitor.goTo(`${site.url}/credit-modal`);
          await see('优惠仅剩');
          await press('立即抢购…');
          await press('同意并支付');
          await see('扫码完成支付');
        });
        await road('sign-out', async () => {
          if (isNarrow) {
            await visitor.goTo(`${site.url}/mobile-user-menu`);
            await press('登出');
            await press('确认');
          } else {
            await visitor.goTo(`${site.url}/chat`);
            await press('用户菜单');
            await press('登出');
          }
          await until('the way out', () => visitor.ask(() => location.pathname.startsWith('/login')));
        });
        await road('sign-in', () => signIn('13800138000'));
        await road('Back, over the page by which the site was entered', async () => {
          await visitor.goTo(`${site.url}/customer`);
          const areChoicesShown = () => visitor.ask(() => document.querySelector('[role=radio]') !== null);
          await press('排序…');
          await until('the choices', areChoicesShown);
          await visitor.ask(() => setTimeout(() => history.back()));
          await until('the page without them', async () => !(await areChoicesShown()));
          expect(await visitor.ask(() => location.pathname)).toBe('/customer');
          await visitor.goTo(`${site.url}/chat`);
        });
        await road('a question with table, card and diagram', async () => {
          await press('输入问题', 'textarea');
          await visitor.type('帮我找采购商');
          await visitor.key('Enter');
          await see('以上。');
          await until('the diagram', () => visitor.ask(isFrameShown));
          expect(await visitor.ask(unevenRows)).toEqual([]);
        });
        await road('a long chat, by wheel and keys', async () => {
          if (isNarrow) {
            await press('返回');
            await swipe('德国球阀客户挖掘');
            await see('编辑名称');
          }
          await press('很长的对话');
          await see('第 60 答');
          await visitor.wheel(size.width - 60, 400, -40);
          await until('older messages', () => visitor.ask(isShown, '第 60 答').then(shown => !shown));
          // Beside the rows, where no button is.
          await visitor.press(isNarrow ? 2 : size.width - 30, 400);
          await visitor.key('End');
          await see('第 60 答');
          await until('a page up', async () => {
            await visitor.key('PageUp');
            return !(await visitor.ask(isShown, '第 60 答'));
          });
        });
        await road('a file, exported', async () => {
          await visitor.goTo(`${site.url}/file`);
          await press('阀门行情.md…');
          // It follows the text: before that there is nothing to export.
          if (isNarrow) await see('觉得报告还不错');
          await press(isNarrow ? '导出' : '导出为...');
          await press(isNarrow ? '保存为 Word 文档' : '保存为 Doc');
          await controls.waitForRequest('POST /files/md-to-docx', {since: 0});
        });
        await road('an HTML mail', async () => {
          await visitor.goTo(`${site.url}/email`);
          if (isNarrow) await press('切换邮箱');
          await press(MAILBOX);
          await press('Li Wei…');
          await until('the letter', () => visitor.ask(isFrameShown));
        });
      } catch (failure) {
        await takePicture('where it failed');
        throw failure;
      } finally {
        await visitor.close();
        site.close();
        await backend.stop();
      }
    });
  }
}
