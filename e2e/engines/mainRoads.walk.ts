import {writeFile} from 'node:fs/promises';
import {join} from 'node:path';
import {expect, test} from '@playwright/test';
import {NEWCOMER_PHONE} from '../../backend/demo/newcomer.ts';
import {startBackend, type BackendControls} from '../../backend/server.ts';
import {EVERYTHING_ON, settingsScript} from '../../scripts/localSettings.ts';
import {serveFolder} from '../../scripts/staticSite.ts';
import {NARROW, WIDE} from '../web.ts';
import {findFirefox, openFirefox} from './firefox.ts';
import {handsOf, KEEP_PROBLEMS} from './steps.ts';
import {findWebKit, openWebKit} from './webkit.ts';

const ENGINES = [
  ['Firefox', findFirefox(), openFirefox],
  ['WebKit', findWebKit(), openWebKit],
] as const;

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
  const card = {id: 1, user_id, display_name: 'Nordwind'};
  backend.scriptAnswer('any', {
    steps: [{event: {type: 'company_basic', v: card}}, {event: {type: 'f', v: ANSWER}}],
  });
}

for (const [name, found, open] of ENGINES) {
  for (const size of [NARROW, WIDE]) {
    test(`the main roads in ${name}, ${size.width} wide`, async ({}, testInfo) => {
      test.skip(!found, `${name} is not on this machine`);
      test.setTimeout(180_000);
      const isNarrow = size === NARROW;
      const backend = await startBackend({controls: true, pace: 0.1});
      const controls = backend.controls!;
      prepare(controls);
      const settings = settingsScript({
        ...EVERYTHING_ON,
        EXPO_PUBLIC_SSE_BASE_URL: `${backend.url}/web`,
        EXPO_PUBLIC_SUPABASE_URL: backend.url,
      });
      const site = await serveFolder(join(import.meta.dirname, '../../dist/web'), 0, {
        script: settings + KEEP_PROBLEMS,
      });
      const visitor = await open(size);
      const {until, see, press, findFaults} = handsOf(visitor);

      const takePicture = async (title: string) =>
        writeFile(testInfo.outputPath(`${title}.png`), await visitor.picture());

      const signIn = async (phone: string) => {
        await visitor.goTo(`${site.url}/login`);
        if (isNarrow) await press('手机号登录');
        await press('请输入手机号', 'input');
        await visitor.type(phone);
        await visitor.ask(() => document.querySelector<HTMLElement>('[role=checkbox]')!.click());
        await visitor.key('Enter');
        await until('the field for the code', () =>
          visitor.ask(() => document.activeElement?.getAttribute('aria-label') === '验证码'),
        );
        await visitor.type('123456');
        await until('the way in', () => visitor.ask(() => !location.pathname.startsWith('/login')));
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
          await see('的AI分析');
        });
        await road('sign-in', () => signIn('13800138000'));
        await road('a question with table, card and diagram', async () => {
          await press('输入问题', 'textarea');
          await visitor.type('帮我找采购商');
          await visitor.key('Enter');
          await see('以上。');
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
