import {medianOfThree, type Figure} from '../figures.ts';
import {openPhonePage, type PhonePage} from '../phonePage.ts';
import {addChat, goToList, openChat, slowly} from './longChat.ts';

const SWITCHES = 50;
const ROUNDS = 3;

async function openComposer(chats: number): Promise<PhonePage> {
  const phone = await openPhonePage({
    fill: backend => {
      for (let chat = 1; chat <= chats; chat++) addChat(backend, `对话 ${chat}`, 2);
    },
  });
  await phone.page.getByPlaceholder('现在就开始吧，输入公司名试试！').tap();
  await phone.page.keyboard.type('warm up');
  await phone.page.waitForTimeout(1000);
  return phone;
}

const scriptPerKey = (phone: PhonePage) =>
  slowly(phone, async () => {
    let best = Infinity;
    for (let round = 0; round < ROUNDS; round++) {
      const before = await phone.work();
      await phone.page.keyboard.type('abcdefghij', {delay: 30});
      best = Math.min(best, ((await phone.work()).script - before.script) / 10);
    }
    return best;
  });

async function compareKeys(): Promise<Figure[]> {
  const few = await openComposer(10);
  const many = await openComposer(1_000);
  const figures = await medianOfThree(async () => [
    {
      what: 'Script for a key press beside 10 and 1,000 chats',
      unit: 'ms',
      small: await scriptPerKey(few),
      large: await scriptPerKey(many),
      ratioAtMost: 1.1,
    },
  ]);
  await few.close();
  await many.close();
  return figures;
}

async function measureMemory(): Promise<Figure> {
  const names = Array.from({length: 10}, (_, at) => `对话 ${at + 1}`);
  const phone = await openPhonePage({fill: backend => names.forEach(name => addChat(backend, name, 40))});
  await goToList(phone.page);
  const switchChats = async (times: number) => {
    for (let turn = 0; turn < times; turn++) {
      await openChat(phone.page, names[turn % names.length]);
      await goToList(phone.page);
    }
  };
  // Every chat once, so that all their messages are in memory already.
  await switchChats(names.length);
  const small = await phone.usedMemory();
  await switchChats(SWITCHES);
  const large = await phone.usedMemory();
  await phone.close();
  const megabyte = 1024 * 1024;
  return {
    what: `Memory before and after ${SWITCHES} chat switches`,
    unit: 'MB',
    small: small / megabyte,
    large: large / megabyte,
    ratioAtMost: 1.1,
  };
}

/** What many chats cost, and going from one to the other. */
export const measure = async (): Promise<Figure[]> => [...(await compareKeys()), await measureMemory()];
