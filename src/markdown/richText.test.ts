import {readFinishedMarkdown} from './readFinishedMarkdown';
import {richTextOf} from './richText';

it.each([
  [
    '**USD 5** for <name> & [Eva](mailto:eva@acme.de), [报告](u1/2/a.md)',
    '<p><strong>USD 5</strong> for &lt;name&gt; &amp; <a href="mailto:eva@acme.de">Eva</a>, 报告</p>',
  ],
  ['1. a\n3. b\n   - c', '<ol><li value="1">a</li><li value="3"><p>b</p><ul><li>c</li></ul></li></ol>'],
  [
    '|a|b|\n|-|-|\n|1|>2|',
    '<table border="1"><tr><th>a</th><th>b</th></tr><tr><td>1</td><td>&gt;2</td></tr></table>',
  ],
  [
    '[x](javascript:alert(1)) [y](https://a.de/"onclick="z)',
    '<p>x <a href="https://a.de/&quot;onclick=&quot;z">y</a></p>',
  ],
  ['```mermaid\npie\n"德国": 40\n"<法国>": 30\n```', '<p>德国：40<br>&lt;法国&gt;：30</p>'],
])('writes %s', (markdown, html) => {
  expect(richTextOf(readFinishedMarkdown(markdown))).toBe(html);
});
