import {extractFilePaths} from './fileLinks';

it.each([
  ['a file among other links', '见 [报告](u1/c2/report.md) 和 [别的](a/b)', [['报告', 'u1/c2/report.md']]],
  [
    'names with brackets of their own',
    '[报告(1)](u/c/r.md) [[a](x/y/z)',
    [
      ['报告(1)', 'u/c/r.md'],
      ['[a', 'x/y/z'],
    ],
  ],
  ['nothing without a name or with an empty segment', '[](a/b/c) [x](a//c) [x](/b/c) [x](a/b/)', []],
  ['nothing with more segments or a "^"', '[x](https://a.b/c/d) [x](a/b/c/d) [x](a/^b/c)', []],
])('finds %s', (_rule, markdown, links) => {
  expect(extractFilePaths(markdown)).toEqual(
    links.map(([fileName, fileKey]) => ({fileName, fileKey, filePath: fileKey})),
  );
});

it.each(['[', '[a](', '[a](b/c/d'])(
  'takes a time that grows with the text only, also on a run of "%s"',
  run => {
    const timeOf = (length: number) => {
      const text = run.repeat(length);
      const start = performance.now();
      extractFilePaths(text);
      return performance.now() - start;
    };
    timeOf(1000);
    expect(timeOf(200_000)).toBeLessThan(500);
  },
);
