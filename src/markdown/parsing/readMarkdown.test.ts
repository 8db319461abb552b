import {setFlagsFromString} from 'node:v8';
import {runInNewContext} from 'node:vm';
import {closeOpenMarks} from './closeOpenMarks';
import {closeOpenTable} from './closeOpenTable';
import {findOpenPart} from './findOpenPart';
import {parseMarkdown, toBlocks} from './parseMarkdown';
import {readMarkdown, type ReadMarkdown} from './readMarkdown';

/** The plain way: the whole text at once, its open end closed. */
function readWhole(text: string) {
  const from = findOpenPart(text, parseMarkdown(text))?.offset ?? 0;
  const closed = text.slice(0, from) + closeOpenMarks(text.slice(from));
  return toBlocks(parseMarkdown(closeOpenTable(closed, parseMarkdown(closed))));
}

const AWKWARD = {
  'text and headings':
    '# 结论\n正文**重点：**价格 $100，折后 $80。\n第二行\n\n标题\n---\n\n标题二\n===\n- \n\n## \n***\n下划 _a_b_ `x``y`\n',
  'marks left open':
    '一段 **没有关闭\n\n下一段 [链接 `代码\n\n- 项 **甲\n- 项 `乙\n- [去](https://a.b/c_d) ~~删~~ ***x*** 后\n\n尾 **“好”**的 ![图](http://x/y.png)\n',
  lists:
    '说明：\n1. 一\n2. 二\n   - 甲\n   - 乙\n\n     段\n\n3. 三\n\n   ```js\n   a\n\n   b\n   ```\n- x\n- y\n+ z\n  续\n懒续\n\n1\n2. 五\n\n    code\n\n- [ ] 做\n- [x] 完\n-\n\n  末\n',
  tables:
    '行\n| 公司 | 国家 | 数 |\n|:--|--:|:-:|\n| A GmbH |\n| B Ltd | 德国 | 5 | 多 |\n无竖线\n| `a\\|b` | **粗** |\n\n|a|b|\n|--|--x\n\n|a|\n|-|\n> 引用\n|c|d|\n|-|-|\n',
  code: '```js\nconst a = `x`;\n\n\n**b**\n- c\n```\n文\n~~~\n``` \n~~~~\n\n    缩进\n\n    码\n\n```\n没有关闭\n| a | b |\n|--|--|\n',
  'quotes and html':
    '> 一\n> - 二\n懒\n>\n> 三\n\n<div>\n**a**\n\n**b**</div>\n<!-- x\n\ny -->\n<br>文 <b>粗</b>\n\n---\n$$\nx^2\n\n$$\n',
  references:
    '见 [1] 和 [报告][r]，脚注[^n]。\n\n| a [1] |\n|--|\n| [r] |\n\n- [1]\n\n[1]: https://a.com\n"标题\n另一行"\n[r]: <b c>\n正文 [1]\n\n[^n]: 注\n\n    还是注\n\n又 [r] [x]\n',
  'line ends': '一\r\n\r\n- a\r\n- b\r\n\r\n| a | b |\r\n|--|--|\r\n| 1 | 2 |\r\n\r\n```\r\nx\r\n```\r\n',
  images:
    '![一](http://x/1.png)\n\n文 ![二](http://x/2.png) 文\n![三](http://x/3.png) ![四](http://x/4.png)\n后\n\n[\n![五](http://x/5.png)\n](http://x) **粗\n![六](http://x/6.png)\n体**\n',
  addresses:
    '见https://a.com/b_c(d)，欢迎。**www.a.com/x**后 (https://a.com/_next_/y). [https://a.com](https://b.com) <https://c.com>\n',
};

describe.each(Object.entries(AWKWARD))('%s', (_name, text) => {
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

it.each([
  [
    'marks',
    '进口额约 **48.2 亿**，交期 25~40 天。*分销商*要求`DIN`报告，详见[名录](https://a.b/c)；多在大修时询价，',
  ],
  ['a pair around sentences', '**先写给采购负责人，附上检测报告。三天后跟进，说明可以寄样品**，再问价格，'],
  ['marks without another half', '尺寸 60*40，单价 $5，见 [1，含税<10%，编号 A_304，再询价，'],
])('reads a growing paragraph of one long line like the whole text: %s', (_name, sentence) => {
  const line = sentence.repeat(Math.ceil(5000 / sentence.length));
  let read: ReadMarkdown | undefined;
  for (const text of [`说明\n\n${line}`, `说明\n\n${line}完\n---\n\n尾`]) {
    for (let end = read?.text.length ?? 1; end <= text.length; end += text.length - end > 80 ? 79 : 1) {
      const prefix = text.slice(0, end);
      read = readMarkdown(prefix, read);
      if (end > 2000) expect({prefix, blocks: read.children}).toEqual({prefix, blocks: readWhole(prefix)});
    }
  }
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

it.each(['起订量<MOQ 时加收 10% 费用', '_info@acme.com', '[附件 1', '| 甲'])(
  'keeps all of the finished text %s',
  text => {
    const {children} = readMarkdown(text, readMarkdown(text), false);
    expect(children).toEqual([{type: 'paragraph', children: [{type: 'text', value: text}]}]);
  },
);

it.each(['好的，第 1 家在德国。', ' Acme 2024', '3 家'])('reads the words %j like any other text', text => {
  expect(readMarkdown(text, undefined, false).children).toEqual(toBlocks(parseMarkdown(text)));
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
