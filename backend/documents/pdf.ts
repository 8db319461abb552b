import {markdownLines} from './markdownLines.ts';

const PAGE = {width: 595, height: 842, margin: 56};
const SIZES = [11, 18, 15, 13, 12, 11, 11];

/** Cuts a text into lines that fit: a Latin letter takes half the width of a Chinese one. */
function wrap(text: string, size: number): string[] {
  const room = (PAGE.width - 2 * PAGE.margin) / size;
  const lines: string[] = [];
  let line = '';
  let width = 0;
  for (const character of text) {
    const step = character > '\u2e80' ? 1 : 0.5;
    if (width + step > room) {
      lines.push(line);
      line = '';
      width = 0;
    }
    line += character;
    width += step;
  }
  return [...lines, line];
}

const hex = (text: string) => Buffer.from(text, 'utf16le').swap16().toString('hex');

function layOut(markdown: string): string[] {
  const pages: string[] = [];
  let page = '';
  let y = PAGE.height - PAGE.margin;
  for (const {text, heading} of markdownLines(markdown)) {
    const size = SIZES[heading] ?? 11;
    for (const line of wrap(text, size)) {
      if (y - size * 1.6 < PAGE.margin) {
        pages.push(page);
        page = '';
        y = PAGE.height - PAGE.margin;
      }
      y -= size * 1.6;
      page += `BT /F1 ${size} Tf ${PAGE.margin} ${y.toFixed(1)} Td <${hex(line)}> Tj ET\n`;
    }
    y -= 4;
  }
  return [...pages, page];
}

/** Set in the reader's own Chinese typeface, so no font has to be part of the file. */
export function markdownToPdf(markdown: string): Uint8Array {
  const pages = layOut(markdown);
  const firstPage = 6;
  const pageIds = pages.map((_, at) => firstPage + 2 * at);
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pageIds.map(id => `${id} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UTF16-H /DescendantFonts [4 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 5 >> /DW 1000 /W [1 95 500] /FontDescriptor 5 0 R >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
    ...pages.flatMap((content, at) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${PAGE.width} ${PAGE.height}] /Resources << /Font << /F1 3 0 R >> >> /Contents ${firstPage + 2 * at + 1} 0 R >>`,
      `<< /Length ${content.length} >>\nstream\n${content}endstream`,
    ]),
  ];
  let file = '%PDF-1.5\n';
  const offsets = objects.map((object, at) => {
    const offset = file.length;
    file += `${at + 1} 0 obj\n${object}\nendobj\n`;
    return offset;
  });
  const table = offsets.map(offset => `${String(offset).padStart(10, '0')} 00000 n \n`).join('');
  const size = objects.length + 1;
  const end = `xref\n0 ${size}\n0000000000 65535 f \n${table}trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${file.length}\n%%EOF\n`;
  return Buffer.from(file + end, 'latin1');
}
