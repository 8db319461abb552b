import {setFlagsFromString} from 'node:v8';
import {runInNewContext} from 'node:vm';
import {AWKWARD_TEXTS, FINISHED_TEXTS} from '@/testing/markdownTexts';
import {closeOpenTable} from './closeOpenTable';
import {dropOpenEnd} from './dropOpenEnd';
import {parseMarkdown, toBlocks} from './parseMarkdown';
import {readMarkdown, type ReadMarkdown} from './readMarkdown';

/** The plain way: the whole text at once. */
function readWhole(text: string) {
  const written = dropOpenEnd(text);
  return toBlocks(parseMarkdown(closeOpenTable(written, parseMarkdown(written, true)), true));
}

describe.each(Object.entries(AWKWARD_TEXTS))('%s', (_name, text) => {
  it('reads a growing text like the whole text, whatever it is cut into', () => {
    for (const step of [1, 7]) {
      let read: ReadMarkdown | undefined;
      for (let end = 1; end <= text.length; end += step) {
        const prefix = text.slice(0, end);
        read = readMarkdown(prefix, read);
        expect({prefix, blocks: read.children}).toEqual({prefix, blocks: readWhole(prefix)});
      }
    }
  });
});

it('reads plain words behind any text like the whole text', () => {
  const marks =
    '*·**·~~·`·$·$x·<b·[·](·)·|·\n·\n\n·\n- ·\n> ·\n```·https://a.b/·www.a·@b.c·/·\\·王**·5.00*·[1·长*'.split(
      '·',
    );
  const words =
    '德国的球阀采购多由区域分销商完成·，建议先寄样品·，再谈年度框架·和李·先·宽·US·A·，见sales· and more·12·件·x'.split(
      '·',
    );
  let seed = 7;
  const pick = (from: readonly string[]) => from[(seed = (seed * 48_271) % 2_147_483_647) % from.length]!;
  for (let round = 0; round < 3000; round++) {
    const before = [words, marks, words, marks, words, words].map(pick).join('');
    const text = before + pick(words) + pick(words);
    expect({before, text, blocks: readMarkdown(text, readMarkdown(before)).children}).toEqual({
      before,
      text,
      blocks: readWhole(text),
    });
  }
});

it.each(['', '（单位<br>万）', '(A)'])(
  'hides a picture that is being written behind the same words%s',
  mark => {
    const before = `德国工业阀门市场的年进口额![${mark}德国工业阀门市场的年进口额`;
    const {children} = readMarkdown(`${before}，见图`, readMarkdown(before));
    expect(children).toEqual(readWhole(before));
  },
);

it.each(FINISHED_TEXTS)('keeps all of the finished text %s', text => {
  const {children} = readMarkdown(text, readMarkdown(text), false);
  expect(children).toEqual([{type: 'paragraph', children: [{type: 'text', value: text}]}]);
});

it('holds a long text once, not as it stood with each of its pieces', () => {
  setFlagsFromString('--expose-gc');
  const collectGarbage = runInNewContext('gc') as () => void;
  const usedMegabytes = () => (collectGarbage(), process.memoryUsage().heapUsed / 2 ** 20);
  const paragraph = `${'德国的球阀采购多由区域分销商完成。'.repeat(12)}\n\n`;
  let read = readMarkdown(paragraph);
  const before = usedMegabytes();
  for (let piece = 1; piece < 400; piece++) read = readMarkdown(read.text + paragraph, read);
  expect(usedMegabytes() - before).toBeLessThan(8);
  expect(read.children).toHaveLength(400);
});
