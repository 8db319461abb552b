import {Chance} from '@/testing/chance';
import {afterSending, exchange, fillIn, nameOfNext, NO_REPLY, readReply, write, type Reply} from './reply';

const FIRST = 'Dear Anna,\nUSD 10';
const CHEAPER = 'Dear Anna,\nUSD 9';
const NOTE = 'our cost is 9 so no discount ok?';

const after = (...steps: ((reply: Reply) => Reply)[]) => steps.reduce((reply, step) => step(reply), NO_REPLY);
const typed = (text: string) => (reply: Reply) => write(reply, text);
const filled =
  (draft: string, questions = '') =>
  (reply: Reply) =>
    fillIn(reply, draft, questions);
const letters = ({text, earlier}: Reply) => [text, ...earlier.map(letter => letter.text)];

const changed = after(filled(FIRST), typed(`${FIRST}.50`));

it.each([
  ['nothing', after(), [], [], []],
  ['the draft before', after(filled(FIRST)), [], [], []],
  ['a draft that was changed', changed, [`${FIRST}.50`], [`${FIRST}.50`], []],
  ['a typed letter', after(typed(NOTE)), [NOTE], [], [NOTE]],
  [
    'one that was typed once the draft was gone',
    after(filled(FIRST), typed(''), typed('Hi')),
    ['Hi'],
    ['Hi'],
    ['Hi'],
  ],
  [
    'one that was typed over the selected draft',
    after(filled(FIRST), typed('H'), typed('Hi')),
    ['Hi'],
    ['Hi'],
    ['Hi'],
  ],
  [
    'one that begins with an emoji, typed over the selected draft',
    after(filled(FIRST), typed('😀'), typed('😀 Hi')),
    ['😀 Hi'],
    ['😀 Hi'],
    ['😀 Hi'],
  ],
  [
    'a word that also stands in the polished note',
    after(typed('discount')),
    ['discount'],
    ['discount'],
    ['discount'],
  ],
])(
  'a draft takes the place of %s: kept, kept if the note was polished, kept after sending',
  (_case, reply, kept, keptOfPolished, keptAfterSending) => {
    const next = fillIn(reply, CHEAPER, '');
    expect(letters(next)).toEqual([CHEAPER, ...kept]);
    expect(letters(fillIn(reply, CHEAPER, `你好\n优化文案：[${NOTE}]`))).toEqual([
      CHEAPER,
      ...keptOfPolished,
    ]);
    expect(letters(afterSending(next))).toEqual(['', ...keptAfterSending]);
  },
);

it('exchanges the letter in the box with each of the others in turn', () => {
  const reply = after(typed(NOTE), filled(FIRST), typed(`${FIRST}.50`), filled(CHEAPER));
  expect(letters(reply)).toEqual([CHEAPER, `${FIRST}.50`, NOTE]);
  const courses = [exchange(reply), exchange(exchange(reply)), exchange(exchange(exchange(reply)))];
  expect(courses.map(letters)).toEqual([
    [`${FIRST}.50`, NOTE, CHEAPER],
    [NOTE, CHEAPER, `${FIRST}.50`],
    [CHEAPER, `${FIRST}.50`, NOTE],
  ]);
  expect(letters(exchange(write(reply, ' ')))).toEqual([`${FIRST}.50`, NOTE]);
});

it('holds every typed word until a letter is sent, and one draft in each letter', () => {
  const faults = Array.from({length: 800}, (_, seed) => {
    const chance = new Chance(seed + 1);
    let reply = NO_REPLY;
    let words: string[] = [];
    for (let step = 0; step < 30; step++) {
      const choice = chance.between(1, 10);
      if (choice <= 4) {
        words.push(`w${step}.`);
        reply = write(reply, chance.between(0, 1) ? `${reply.text}w${step}.` : `w${step}.\n${reply.text}`);
      } else if (choice <= 7) reply = fillIn(reply, `Draft ${chance.between(1, 3)}`, '');
      else if (choice <= 9) reply = exchange(reply);
      else [reply, words] = [afterSending(reply), []];
      const held = letters(reply);
      const lost = words.filter(word => !held.join().includes(word));
      const mixed = held.filter(text => text.split('Draft').length > 2);
      if (lost.length + mixed.length > 0) return {seed, lost, mixed};
    }
    return undefined;
  });
  expect(faults.filter(Boolean)).toEqual([]);
});

it('names the next letter by what the one in the box does not begin with, too', () => {
  const reply = after(typed(`Dear Anna,\n\nUSD 10`), filled(CHEAPER));
  expect([reply, write(reply, '')].map(nameOfNext)).toEqual(['USD 10', 'Dear Anna, USD 10']);
  expect(nameOfNext(NO_REPLY)).toBeUndefined();
});

it('reads what earlier versions have stored', () => {
  const before = {
    text: CHEAPER,
    quotes: [],
    images: [],
    put: {text: CHEAPER},
    earlier: [{text: NOTE, images: []}],
  };
  expect(['Dear Anna', before].map(stored => letters(readReply(stored)!))).toEqual([
    ['Dear Anna'],
    [CHEAPER, NOTE],
  ]);
});
