import {markdownLines, type Line} from './markdownLines.ts';
import {escapeXml, officePackage, XML, zip} from './zip.ts';

export const DOCX = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

const HALF_POINTS = [22, 36, 30, 26, 24, 22, 22];

function paragraph({text, heading}: Line): string {
  const look = `<w:rPr>${heading ? '<w:b/>' : ''}<w:sz w:val="${HALF_POINTS[heading] ?? 22}"/></w:rPr>`;
  return `<w:p><w:pPr><w:spacing w:after="120"/></w:pPr><w:r>${look}<w:t xml:space="preserve">${escapeXml(text)}</w:t></w:r></w:p>`;
}

export function markdownToDocx(markdown: string): Uint8Array {
  const body = markdownLines(markdown).map(paragraph).join('');
  return zip({
    ...officePackage('word/document.xml', {'word/document.xml': 'wordprocessingml.document.main'}),
    'word/document.xml': `${XML}<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:body>${body}</w:body></w:document>`,
  });
}
