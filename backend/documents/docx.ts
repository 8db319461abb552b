import {readBlocks, type Paragraph, type Table} from './readBlocks.ts';
import {escapeXml, officePackage, XML, zip} from './zip.ts';

export const DOCX = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';

const HALF_POINTS = [22, 36, 30, 26, 24, 22, 22];

function paragraph({text, heading, indent}: Paragraph): string {
  const look = `<w:rPr>${heading ? '<w:b/>' : ''}<w:sz w:val="${HALF_POINTS[heading] ?? 22}"/></w:rPr>`;
  const lines = text.split('\n').map(line => `<w:t xml:space="preserve">${escapeXml(line)}</w:t>`);
  const place = `<w:pPr><w:spacing w:after="120"/><w:ind w:left="${indent * 360}"/></w:pPr>`;
  return `<w:p>${place}<w:r>${look}${lines.join('<w:br/>')}</w:r></w:p>`;
}

const SIDES = ['top', 'left', 'bottom', 'right', 'insideH', 'insideV'];
const BORDERS = SIDES.map(side => `<w:${side} w:val="single" w:sz="4" w:color="BFC5CD"/>`).join('');
const TABLE_LOOK = `<w:tblPr><w:tblW w:w="5000" w:type="pct"/><w:tblBorders>${BORDERS}</w:tblBorders></w:tblPr>`;

function table(rows: Table): string {
  const columns = rows[0] ?? [];
  const cell = (text: string, row: number) =>
    `<w:tc>${paragraph({text, heading: row === 0 ? 6 : 0, indent: 0})}</w:tc>`;
  const body = rows.map((cells, row) => `<w:tr>${cells.map(text => cell(text, row)).join('')}</w:tr>`);
  // Two tables in a row would become one without the paragraph between them.
  return `<w:tbl>${TABLE_LOOK}<w:tblGrid>${columns.map(() => '<w:gridCol/>').join('')}</w:tblGrid>${body.join('')}</w:tbl><w:p/>`;
}

export function markdownToDocx(markdown: string): Uint8Array {
  const body = readBlocks(markdown).map(block => (Array.isArray(block) ? table(block) : paragraph(block)));
  return zip({
    ...officePackage('word/document.xml', {'word/document.xml': 'wordprocessingml.document.main'}),
    'word/document.xml': `${XML}<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main"><w:body>${body.join('')}</w:body></w:document>`,
  });
}
