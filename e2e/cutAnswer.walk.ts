import type {Page} from '@playwright/test';
import type {ScriptStep} from '../backend/answer/script.ts';
import {Random} from '../backend/market/random.ts';
import type {BackendControls} from '../backend/server.ts';
import {expect, test as phone} from './phone.ts';
import type {openRelay} from './relay.ts';
import {ask, button} from './steps.ts';
import {test as web} from './web.ts';

/** `CUTS=20 LONGEST_CUT_MS=60000 CUT_SEED=7` tries it for as long as a journey takes. */
const {CUTS = '3', LONGEST_CUT_MS = '2500', CUT_SEED = '1'} = process.env;
const SHORTEST_CUT_MS = Math.min(2000, Number(LONGEST_CUT_MS));
const PIECES = 25;
const PIECE_MS = 40;
const LAST_WORDS = '全部写完';

phone.describe.configure({timeout: 60_000 + Number(CUTS) * (Number(LONGEST_CUT_MS) + 25_000)});

interface Surroundings {
  openSignedIn: () => Promise<Page>;
  backend: BackendControls;
  relay: Awaited<ReturnType<typeof openRelay>>;
}

/** Cuts the line at random places of one answer, and looks at every change of the page for a mark of a finished one. */
async function cutAnswer({openSignedIn, backend, relay}: Surroundings): Promise<void> {
  const page = await openSignedIn();
  const chance = new Random(Number(CUT_SEED));
  const cuts = Array.from({length: Number(CUTS)}, () => ({
    afterMs: chance.between(0, PIECES * PIECE_MS),
    ms: chance.between(SHORTEST_CUT_MS, Number(LONGEST_CUT_MS)),
    begun: Promise.withResolvers<void>(),
  }));
  // The answer goes on during a cut, and behind it.
  const steps = cuts.flatMap(({begun}, part): ScriptStep[] => [
    ...Array.from({length: PIECES}, (_, piece): ScriptStep[] => [
      {event: {type: 'f', v: `${part}段${piece}句，`}},
      {pause: PIECE_MS},
    ]).flat(),
    {until: begun.promise},
  ]);
  backend.scriptAnswer('any', {steps: [...steps, {pause: 500}, {event: {type: 'f', v: LAST_WORDS}}]});

  await ask(page, '写一份市场报告');
  await expect(page.getByText('0段0句')).toBeVisible();
  await page.evaluate(lastWords => {
    const look = () => {
      const text = document.body.textContent ?? '';
      const hasMark = text.includes('由AI生成') || document.querySelector('[aria-label="点赞"]');
      if (hasMark && !text.includes(lastWords)) document.body.dataset.falseEnd = text.slice(-300);
    };
    new MutationObserver(look).observe(document.body, {childList: true, characterData: true, subtree: true});
  }, LAST_WORDS);

  for (const [part, {afterMs, ms, begun}] of cuts.entries()) {
    await expect(page.getByText(`${part}段0句`)).toBeVisible({timeout: 30_000});
    await page.waitForTimeout(afterMs);
    begun.resolve();
    const isBack = relay.cut(ms);
    await expect(page.getByText('连接中断，正在恢复回答...')).toBeVisible();
    await expect(button(page, '停止生成')).toBeVisible();
    await expect(page.getByLabel('Tessaly正在思考...')).toBeHidden();
    await isBack;
  }
  await expect(page.getByText(LAST_WORDS)).toBeVisible({timeout: 30_000});
  await expect(page.getByText('（以上内容由AI生成）')).toBeVisible();
  await expect(button(page, '点赞')).toBeVisible();
  await expect(page.getByText('连接中断')).toBeHidden();
  expect(await page.evaluate(() => document.body.dataset.falseEnd)).toBeUndefined();
}

phone('half an answer never looks like a whole one on the phone, wherever the line is cut', cutAnswer);
web('half an answer never looks like a whole one in a wide window, wherever the line is cut', cutAnswer);
