import {Chance} from '@/testing/chance';
import {add, fetchQuestion, giveBack, NOTHING_WRITTEN, type Writing} from './writing';

const quote = (display_name: string) => ({
  type: 'company_basic' as const,
  id: display_name.charCodeAt(0),
  display_name,
});
const content = (text: string, names = '') => ({text, quotes: [...names].map(quote), images: []});
const said = ({text, quotes}: Writing) => [text, quotes.map(({display_name}) => display_name).join('')];

const MINE = '帮我挖掘潜在客户：';
const RIVALS = '这家公司的竞争对手';
const CHECK = '全面背调以上公司';
const LETTER = '为以上公司写开发信';

const after = (...steps: ((writing: Writing) => Writing)[]) =>
  steps.reduce((writing, step) => step(writing), NOTHING_WRITTEN);
const added = (text: string, names?: string) => (writing: Writing) => add(writing, content(text, names));
const picked = (names: string) => (writing: Writing) =>
  add(writing, {...content('', names), isSelection: true});
const returned = (text: string, names?: string) => (writing: Writing) =>
  giveBack(writing, content(text, names));
const fetched = (text: string, names?: string) => (writing: Writing) =>
  fetchQuestion(writing, content(text, names));
const typed = (text: string) => (writing: Writing) => ({...writing, text});
const removed = (name: string) => (writing: Writing) => ({
  ...writing,
  quotes: writing.quotes.filter(({display_name}) => display_name !== name),
});

const WHICH = '比较这两家的信用';
const coming = [added(RIVALS), added(LETTER, 'B'), added('', 'B'), picked('BD'), returned('报价', 'E')];

it.each([
  ['nothing', after(), [RIVALS, ''], [LETTER, 'B'], ['', 'B'], ['', 'BD'], ['报价', 'E']],
  [
    'a prompt',
    after(added(MINE)),
    [RIVALS, ''],
    [LETTER, 'B'],
    [MINE, 'B'],
    [MINE, 'BD'],
    [`报价\n${MINE}`, 'E'],
  ],
  [
    'a prompt that was filled in',
    after(added(MINE), typed(`${MINE}阀门`)),
    [`${MINE}阀门\n${RIVALS}`, ''],
    [`${MINE}阀门\n${LETTER}`, 'B'],
    [`${MINE}阀门`, 'B'],
    [`${MINE}阀门`, 'BD'],
    [`报价\n${MINE}阀门`, 'E'],
  ],
  [
    'a request about a company',
    after(added(CHECK, 'A')),
    [RIVALS, 'A'],
    [LETTER, 'B'],
    ['', 'B'],
    ['', 'BD'],
    [`报价\n${CHECK}`, 'EA'],
  ],
  [
    'a request with a line of his own below',
    after(added(CHECK, 'A'), typed(`${CHECK}\n用英文`)),
    [`用英文\n${RIVALS}`, 'A'],
    [`用英文\n${LETTER}`, 'B'],
    ['用英文', 'B'],
    ['用英文', 'BD'],
    [`报价\n${CHECK}\n用英文`, 'EA'],
  ],
  [
    'a request that was edited',
    after(added(CHECK, 'A'), typed(`${CHECK}，先看信用`)),
    [`${CHECK}，先看信用\n${RIVALS}`, 'A'],
    [`${CHECK}，先看信用\n${LETTER}`, 'AB'],
    [`${CHECK}，先看信用`, 'AB'],
    [`${CHECK}，先看信用`, 'ABD'],
    [`报价\n${CHECK}，先看信用`, 'EA'],
  ],
  [
    'a question about a company, and a request that was only tried',
    after(added('', 'A'), typed(WHICH), added(CHECK, 'A')),
    [`${WHICH}\n${RIVALS}`, 'A'],
    [`${WHICH}\n${LETTER}`, 'AB'],
    [WHICH, 'AB'],
    [WHICH, 'ABD'],
    [`报价\n${WHICH}\n${CHECK}`, 'EA'],
  ],
  [
    'companies',
    after(added('', 'A'), added('', 'C')),
    [RIVALS, 'AC'],
    [LETTER, 'B'],
    ['', 'ACB'],
    ['', 'ACBD'],
    ['报价', 'EAC'],
  ],
  [
    'companies that were ticked together',
    after(added('', 'C'), picked('AB')),
    [RIVALS, 'CAB'],
    [LETTER, 'B'],
    ['', 'CAB'],
    ['', 'CBD'],
    ['报价', 'ECAB'],
  ],
  [
    'a choice from these',
    after(picked('ABC'), removed('B')),
    [RIVALS, 'AC'],
    [LETTER, 'B'],
    ['', 'ACB'],
    ['', 'BD'],
    ['报价', 'EAC'],
  ],
  [
    'one that was ticked alone',
    after(picked('ABC'), picked('A')),
    [RIVALS, 'A'],
    [LETTER, 'B'],
    ['', 'AB'],
    ['', 'BD'],
    ['报价', 'EA'],
  ],
  [
    'ticked ones, and a question about one of these',
    after(picked('AC'), added('', 'A')),
    [RIVALS, 'AC'],
    [LETTER, 'B'],
    ['', 'ACB'],
    ['', 'ABD'],
    ['报价', 'EAC'],
  ],
  [
    'ticked ones, and a request about one of these that was only tried',
    after(picked('AC'), typed(WHICH), added(CHECK, 'A')),
    [`${WHICH}\n${RIVALS}`, 'AC'],
    [`${WHICH}\n${LETTER}`, 'ACB'],
    [WHICH, 'ACB'],
    [WHICH, 'BD'],
    [`报价\n${WHICH}\n${CHECK}`, 'EAC'],
  ],
  [
    'ticked ones, and a request about one of these that was edited',
    after(picked('AC'), added(CHECK, 'A'), typed(`${CHECK}，先看信用`)),
    [`${CHECK}，先看信用\n${RIVALS}`, 'A'],
    [`${CHECK}，先看信用\n${LETTER}`, 'AB'],
    [`${CHECK}，先看信用`, 'AB'],
    [`${CHECK}，先看信用`, 'ABD'],
    [`报价\n${CHECK}，先看信用`, 'EA'],
  ],
  [
    'a question that came back',
    after(returned(WHICH, 'A')),
    [`${WHICH}\n${RIVALS}`, 'A'],
    [`${WHICH}\n${LETTER}`, 'AB'],
    [WHICH, 'AB'],
    [WHICH, 'ABD'],
    [`报价\n${WHICH}`, 'EA'],
  ],
  [
    'a question that came back about one of the ticked ones',
    after(picked('AC'), removed('C'), returned(WHICH, 'A')),
    [`${WHICH}\n${RIVALS}`, 'A'],
    [`${WHICH}\n${LETTER}`, 'AB'],
    [WHICH, 'AB'],
    [WHICH, 'ABD'],
    [`报价\n${WHICH}`, 'EA'],
  ],
  [
    'a request that came back, as his own question',
    after(returned(CHECK, 'A')),
    [`${CHECK}\n${RIVALS}`, 'A'],
    [`${CHECK}\n${LETTER}`, 'AB'],
    [CHECK, 'AB'],
    [CHECK, 'ABD'],
    [`报价\n${CHECK}`, 'EA'],
  ],
])(
  '%s meets a prompt, a request, a company, ticked ones and a question that comes back',
  (_case, writing, ...expected) => {
    expect(coming.map(come => said(come(writing)))).toEqual(expected);
  },
);

it.each([
  ['a prompt', after(added(MINE), added(MINE)), [MINE, '']],
  ['one that was filled in', after(added(MINE), typed(`${MINE}阀门`), added(MINE)), [`${MINE}阀门`, '']],
  [
    'one with a place to fill in',
    after(added('优化文案：[在此粘贴]'), typed('优化文案：成本是 9'), added('优化文案：[在此粘贴]')),
    ['优化文案：成本是 9', ''],
  ],
  ['a request for another company', after(added(CHECK, 'A'), added(CHECK, 'B')), [CHECK, 'B']],
  ['one that came back', after(returned(CHECK, 'A'), added(CHECK, 'B')), [CHECK, 'B']],
  [
    'one that another page words more politely',
    after(returned(`请${CHECK}`, 'A'), added(CHECK, 'B')),
    [`请${CHECK}`, 'AB'],
  ],
  ['a question that comes back again', after(returned(WHICH, 'A'), returned(WHICH, 'A')), [WHICH, 'A']],
])('has %s once', (_case, writing, expected) => expect(said(writing)).toEqual(expected));

const asked = fetched(WHICH, 'AB');

it.each([
  ['gives way', after(asked), ['报价', 'F']],
  ['leaves what was written below', after(asked, typed(`${WHICH}\n用英文`)), ['报价\n用英文', 'F']],
  ['stays with other words', after(asked, typed(`${WHICH}情况`)), [`报价\n${WHICH}情况`, 'FAB']],
  ['stays without one of its companies', after(asked, removed('A')), [`报价\n${WHICH}`, 'FB']],
  ['stays if he had written it himself', after(typed(WHICH), asked), [`报价\n${WHICH}`, 'FAB']],
  ['stays if it came back, too', after(asked, returned(WHICH, 'AB')), [`报价\n${WHICH}`, 'FAB']],
  ['stays if it is requested, too', after(fetched(CHECK, 'A'), added(CHECK, 'A')), [`报价\n${CHECK}`, 'FA']],
  ['leaves a company that he has quoted', after(asked, added('', 'A')), ['报价', 'FA']],
  ['leaves one of a question that came back', after(asked, returned('信用', 'A')), ['报价\n信用', 'FA']],
])('a question that was fetched %s when another one is', (_case, writing, expected) =>
  expect(said(fetched('报价', 'F')(writing))).toEqual(expected),
);

const partsOf = (writing: Writing) => [...writing.text.split('\n'), ...said(writing)[1]!];

const QUESTIONS = ['信用如何', '交期多久'];

/** Somebody changes his mind again and again, on a bad line. Gives what is wrong with what stands there. */
function write(seed: number): string[] {
  const chance = new Chance(seed);
  const anyOf = <Row>(rows: Row[]) => rows[chance.between(0, rows.length - 1)]!;
  const company = () => anyOf([...'ABCDE']);
  const faults: string[] = [];
  let writing = NOTHING_WRITTEN;
  let words: string[] = [];
  let unsent: Writing[] = [];
  /** Why a company stands there, if not for a selection alone. */
  let reasons: Record<string, 'asked by itself' | 'in a question'> = {};
  /** The questions that he may have changed, or that have come back. */
  let touched: string[] = [];

  const put = (...given: Parameters<typeof content>) => {
    const next = add(writing, content(...given));
    const known = [writing, content(...given)].flatMap(partsOf);
    const unseen = partsOf(next).filter(part => !known.includes(part));
    faults.push(...unseen.map(part => `${part} comes from nowhere`));
    return next;
  };

  const keepAsked = (next: Writing) => {
    const isLost = (name: string) => reasons[name] === 'asked by itself' && !partsOf(next).includes(name);
    faults.push(...[...'ABCDE'].filter(isLost).map(name => `${name} is lost`));
    return next;
  };

  const steps: (() => Writing)[] = [
    () => put(anyOf([MINE, RIVALS])),
    () => {
      const name = company();
      reasons[name] = 'asked by itself';
      return put('', name);
    },
    () => {
      const name = company();
      reasons[name] = 'in a question';
      return put(anyOf([CHECK, LETTER]), name);
    },
    () => {
      const names = anyOf([company(), 'AB', 'BCD', 'CE']);
      const next = picked(names)(writing);
      const former = [...said(next)[1]!].filter(name => !names.includes(name) && !reasons[name]);
      faults.push(...former.map(name => `${name} was ticked before`));
      return keepAsked(next);
    },
    () => {
      const name = company();
      reasons[name] ??= 'in a question';
      return keepAsked(fetched(anyOf(QUESTIONS), name)(writing));
    },
    () => {
      touched = QUESTIONS;
      return removed(company())(writing);
    },
    () => {
      const lines = writing.text.split('\n');
      const place = chance.between(0, lines.length);
      const word = `w${words.length}.`;
      words.push(word);
      // Behind a line, or on one of its own.
      if (chance.between(0, 1) && place < lines.length) lines[place] += word;
      else lines.splice(place, 0, word);
      return {...writing, text: lines.join('\n').trim()};
    },
    () => {
      unsent.push(writing);
      return NOTHING_WRITTEN;
    },
    () => {
      const returned = unsent.pop();
      if (!returned) return writing;
      touched = QUESTIONS;
      for (const name of said(returned)[1]!) reasons[name] = 'in a question';
      return giveBack(writing, returned);
    },
  ];
  for (let step = 0; step < 30; step++) {
    writing = anyOf(steps)();
    const parts = partsOf(writing);
    reasons = Object.fromEntries(Object.entries(reasons).filter(([name]) => parts.includes(name)));
    const shown = [writing, ...unsent].map(({text}) => text).join('\n');
    faults.push(...words.filter(word => !shown.includes(word)).map(word => `${word} is lost`));
    const questions = QUESTIONS.filter(question => parts.includes(question));
    touched = touched.filter(question => questions.includes(question));
    if (questions.filter(question => !touched.includes(question)).length > 1)
      faults.push('two questions are fetched');
    const requests = writing.text.split('\n').filter(line => [CHECK, LETTER].includes(line));
    if (requests.length > 1) faults.push(`${requests.join(' and ')} are paid for`);
  }
  return faults;
}

it('loses no typed word, asks nothing that nobody saw, and never pays for two requests', () => {
  const wrong = Array.from({length: 800}, (_, seed) => [seed + 1, write(seed + 1)] as const);
  expect(wrong.filter(([, faults]) => faults.length > 0)).toEqual([]);
});
