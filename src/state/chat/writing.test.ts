import {
  forgetEarlier,
  giveBack,
  NOTHING,
  NOTHING_WRITTEN,
  putAlone,
  putBehind,
  putBeside,
  takeBack,
  type Writing,
} from './writing';

const quote = (display_name: string) => ({
  type: 'company_basic' as const,
  id: display_name.charCodeAt(0),
  display_name,
});
const content = (text: string, names = '') => ({...NOTHING, text, quotes: [...names].map(quote)});
const said = ({text, quotes, earlier}: Writing) => [
  text,
  quotes.map(({display_name}) => display_name).join(''),
  ...earlier.map(box => box.text),
];

const CHECK = '全面背调以上公司';
const LETTER = '为以上公司写开发信';
const RIVALS = '这家公司的竞争对手';
const POLISH = '优化文案：[在此粘贴]';

const request = putBeside(NOTHING_WRITTEN, content(CHECK, 'A'));
const selection = putBeside(NOTHING_WRITTEN, content('', 'ABC'));
const type = (writing: Writing, text: string): Writing => ({...writing, text});
const typed = type(NOTHING_WRITTEN, '用英文');

describe('in the composer', () => {
  it.each([
    ['nothing', NOTHING_WRITTEN, [RIVALS, ''], [LETTER, 'B'], ['', 'B'], ['', 'ABD']],
    ['a request', request, [RIVALS, 'A'], [LETTER, 'B'], ['', 'B'], ['', 'ABD']],
    [
      'a request that was edited',
      type(request, `${CHECK}，先看信用`),
      [`${CHECK}，先看信用\n${RIVALS}`, 'A'],
      [LETTER, 'B', `${CHECK}，先看信用`],
      [`${CHECK}，先看信用`, 'B'],
      [`${CHECK}，先看信用`, 'ABD'],
    ],
    ['a selection', selection, [RIVALS, 'ABC'], [LETTER, 'B'], ['', 'B'], ['', 'ABD']],
    [
      'a question about a selection',
      type(selection, '谁买得最多'),
      [`谁买得最多\n${RIVALS}`, 'ABC'],
      [LETTER, 'B', '谁买得最多'],
      ['谁买得最多', 'B'],
      ['谁买得最多', 'ABD'],
    ],
    [
      'typed text',
      typed,
      [`用英文\n${RIVALS}`, ''],
      [`用英文\n${LETTER}`, 'B'],
      ['用英文', 'B'],
      ['用英文', 'ABD'],
    ],
    [
      'typed text and a request',
      putBeside(typed, content(CHECK, 'A')),
      [`用英文\n${RIVALS}`, 'A'],
      [`用英文\n${LETTER}`, 'B'],
      ['用英文', 'B'],
      ['用英文', 'ABD'],
    ],
  ])('%s meets a chip, a request, a quote and a selection', (_case, writing, ...expected) => {
    const coming = [content(RIVALS), content(LETTER, 'B'), content('', 'B'), content('', 'ABD')];
    expect(coming.map(next => said(putBeside(writing, next)))).toEqual(expected);
  });

  it('never asks of one company what was asked of another, also when that comes back', () => {
    const asked = giveBack(NOTHING_WRITTEN, content(CHECK, 'A'));
    expect(said(putBeside(asked, content(LETTER, 'B')))).toEqual([LETTER, 'B', CHECK]);
    expect(said(putBeside(asked, content('', 'B')))).toEqual(['', 'B', CHECK]);
    const next = putBeside(NOTHING_WRITTEN, content(LETTER, 'B'));
    const both = giveBack(next, content(CHECK, 'A'));
    expect(said(both)).toEqual([LETTER, 'B', CHECK]);
    expect(said(takeBack(both, 0))).toEqual([CHECK, 'A']);
    expect(said(putBehind(next, asked))).toEqual([LETTER, 'B', CHECK]);
    const quoted = putBeside(NOTHING_WRITTEN, content('', 'B'));
    expect(said(giveBack(quoted, content(CHECK, 'A')))).toEqual(['', 'B', CHECK]);
    expect(said(putBehind(asked, quoted))).toEqual([CHECK, 'A', '']);
  });

  it('never has two requests about one company side by side, and each of them once', () => {
    const letter = putBeside(NOTHING_WRITTEN, content(LETTER, 'A'));
    const asked = giveBack(NOTHING_WRITTEN, content(CHECK, 'A'));
    const edited = type(request, `${CHECK}，先看信用`);
    expect(said(putBeside(asked, content(LETTER, 'A')))).toEqual([LETTER, 'A', CHECK]);
    expect(said(putBeside(edited, content(LETTER, 'A')))).toEqual([LETTER, 'A', edited.text]);
    expect(said(giveBack(letter, content(CHECK, 'A')))).toEqual([LETTER, 'A', CHECK]);
    expect(said(putBehind(letter, request))).toEqual([LETTER, 'A', CHECK]);

    expect(said(putBeside(asked, content(CHECK, 'A')))).toEqual([CHECK, 'A']);
    const again = putBeside(edited, content(CHECK, 'A'));
    expect(said(again)).toEqual([edited.text, 'A']);
    expect(said(putBeside(again, content(LETTER, 'A')))).toEqual([LETTER, 'A', edited.text]);
    expect(said(giveBack(request, content(CHECK, 'A')))).toEqual([CHECK, 'A']);
    expect(said(giveBack(edited, content(CHECK, 'A')))).toEqual([edited.text, 'A', CHECK]);
    expect(said(putBehind(request, asked))).toEqual([CHECK, 'A']);
    expect(said(putBeside({...edited, quotes: []}, content(LETTER, 'B')))).toEqual([
      LETTER,
      'B',
      edited.text,
    ]);

    const remark = type(putBeside(NOTHING_WRITTEN, content('', 'A')), '用英文');
    expect(said(putBeside(remark, content(LETTER, 'A')))).toEqual([`用英文\n${LETTER}`, 'A']);
  });

  it('has the next company in the place of one that was taken out', () => {
    const takeOut = (writing: Writing, name: string): Writing => ({
      ...writing,
      quotes: writing.quotes.filter(({display_name}) => display_name !== name),
    });
    const asked = type(takeOut(takeOut(selection, 'A'), 'B'), '谁买得最多');
    const exchanged = putBeside(putBeside(asked, content('', 'D')), content('', 'E'));
    expect(said(exchanged)).toEqual(['谁买得最多', 'CDE']);
    expect(said(putBeside(exchanged, content(LETTER, 'F')))).toEqual([LETTER, 'F', '谁买得最多']);
    const unasked = putBeside(type(exchanged, ''), content(LETTER, 'F'));
    expect(said(unasked)).toEqual([LETTER, 'F', '']);
    expect(said(takeBack(unasked, 0))).toEqual(['', 'CDE']);
    const other = putBeside(takeOut(takeOut(takeOut(asked, 'C'), 'A'), 'B'), content('', 'D'));
    expect(said(putBeside(other, content('', 'E')))).toEqual(['谁买得最多', 'E']);
  });

  it('has a request once, also when its place was filled in', () => {
    const asked = putBeside(NOTHING_WRITTEN, content(POLISH));
    expect(said(putBeside(asked, content(POLISH)))).toEqual([POLISH, '']);
    const filledIn = type(asked, '优化文案：我们的成本是 9');
    expect(said(putBeside(filledIn, content(POLISH)))).toEqual(['优化文案：我们的成本是 9', '']);
  });
});

describe('where nothing may stand beside it', () => {
  const draft = putAlone(NOTHING_WRITTEN, content('Dear Anna, USD 10'));
  const cheaper = content('Dear Anna, USD 9');
  const note = type(NOTHING_WRITTEN, 'our cost is 9 so no discount ok?');
  const source = `优化文案：${note.text}`;

  it.each([
    ['nothing', NOTHING_WRITTEN, '', []],
    ['the draft before', draft, '', []],
    ['a draft that was edited', type(draft, 'Dear Anna, USD 10.50'), '', ['Dear Anna, USD 10.50']],
    ['a draft that was cut short', type(draft, 'Dear Anna'), '', ['Dear Anna']],
    ['typed text', note, '', [note.text]],
    ['the text that it was made from', note, source, []],
    ['a word that also stands in that', type(NOTHING_WRITTEN, 'discount'), source, ['discount']],
    ['text typed above a request', putBeside(typed, content(CHECK, 'A')), '', [`用英文\n${CHECK}`]],
  ])('a text takes the place of %s, and what was typed is kept', (_case, writing, from, kept) => {
    expect(said(putAlone(writing, cheaper, from))).toEqual([cheaper.text, '', ...kept]);
  });

  it('brings back what was typed, and keeps what has been edited since', () => {
    const offered = putAlone(note, cheaper);
    expect(said(takeBack(offered, 0))).toEqual([note.text, '']);
    const edited = type(offered, `${cheaper.text}.50`);
    expect(said(takeBack(edited, 0))).toEqual([note.text, '', edited.text]);
    expect(said(forgetEarlier(edited, 0))).toEqual([edited.text, '']);
  });
});
