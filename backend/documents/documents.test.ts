import {markdownToDocx} from './docx.ts';
import {markdownToPdf} from './pdf.ts';

const row = (number: number) => `| 第 ${number} 行 | Müller Präzisionswerkzeuge GmbH |`;
const REPORT = `---
mainfont: Noto Serif
---
# 报告

| 序号 | 公司 |
|---|---|
${Array.from({length: 100}, (_, at) => row(at + 1)).join('\n')}

3. 最后 & 完`;

it('writes a report with its tables into a Word document, and no settings of the converter', () => {
  const text = Buffer.from(markdownToDocx(REPORT)).toString();
  expect(text.match(/<w:tr>/g)).toHaveLength(101);
  expect(text).toContain('>Müller Präzisionswerkzeuge GmbH<');
  expect(text).toContain('>3. 最后 &amp; 完<');
  expect(text).not.toContain('mainfont');
});

it('goes on to further pages in a PDF', () => {
  const text = Buffer.from(markdownToPdf(REPORT)).toString('latin1');
  expect(text).toContain('/Count 3 ');
  const name = Buffer.from('Müller Präzisionswerkzeuge GmbH', 'latin1').toString('hex');
  expect(text.split(name)).toHaveLength(101);
});
