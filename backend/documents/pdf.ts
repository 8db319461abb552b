import {FONTS, showText, widthOf} from './pdfFonts.ts';
import {readBlocks, type Paragraph, type Table} from './readBlocks.ts';

const PAGE = {width: 595, height: 842, margin: 56};
const ROOM = PAGE.width - 2 * PAGE.margin;
const SIZES = [11, 18, 15, 13, 12, 11, 11];
const LINE_HEIGHT = 1.6;
const INDENT = 18;
const CELL = {size: 8.5, padding: 4};

const widthOfText = (text: string, size: number) =>
  Array.from(text).reduce((sum, character) => sum + widthOf(character, size), 0);

/** Cuts a text into lines that fit, between words or Chinese characters; a word that is too long is cut too. */
function wrap(text: string, size: number, room: number): string[] {
  return text.split('\n').flatMap(paragraph => {
    const lines = [''];
    for (const word of paragraph.match(/[!-~\xa1-\xff]+ ?|[^]/gu) ?? []) {
      const pieces = widthOfText(word.trimEnd(), size) > room ? Array.from(word) : [word];
      for (const piece of pieces) {
        const longer = lines.at(-1) + piece;
        if (widthOfText(longer.trimEnd(), size) > room) lines.push(piece);
        else lines[lines.length - 1] = longer;
      }
    }
    return lines;
  });
}

/** Narrow columns keep their width, and the wide ones share the rest. */
function columnWidths(rows: Table): number[] {
  const wanted = (rows[0] ?? []).map((_, column) =>
    Math.max(...rows.map(row => widthOfText(row[column] ?? '', CELL.size) + 2 * CELL.padding + 1)),
  );
  let room = ROOM;
  const fromNarrowest = [...wanted.keys()].toSorted((one, other) => wanted[one]! - wanted[other]!);
  fromNarrowest.forEach((column, place) => {
    wanted[column] = Math.min(wanted[column]!, room / (wanted.length - place));
    room -= wanted[column];
  });
  return wanted;
}

/** Fills pages from the top down. */
class Pages {
  readonly contents = [''];
  #y = PAGE.height - PAGE.margin;

  /** Moves down by this much, onto a new page where the present one has no room for it. Gives the upper edge. */
  #take(height: number): number {
    if (this.#y - height < PAGE.margin) {
      this.contents.push('');
      this.#y = PAGE.height - PAGE.margin;
    }
    const top = this.#y;
    this.#y -= height;
    return top;
  }

  #draw(operators: string) {
    this.contents[this.contents.length - 1] += `${operators}\n`;
  }

  #write(line: string, x: number, y: number, size: number, isBold: boolean) {
    // No bold typeface is sure to be there, so the outlines are drawn too.
    const weight = isBold ? `2 Tr ${size / 40} w` : '0 Tr';
    this.#draw(`BT ${weight} ${x.toFixed(1)} ${y.toFixed(1)} Td ${showText(line, size)} ET`);
  }

  addParagraph({text, heading, indent}: Paragraph) {
    const size = SIZES[heading] ?? 11;
    const left = indent * INDENT;
    if (heading) this.#take(size / 2);
    for (const line of wrap(text, size, ROOM - left)) {
      const top = this.#take(size * LINE_HEIGHT);
      this.#write(line, PAGE.margin + left, top - size * 1.2, size, heading > 0);
    }
    this.#y -= 5;
  }

  addTable(rows: Table) {
    const {size, padding} = CELL;
    const widths = columnWidths(rows);
    rows.forEach((cells, row) => {
      const lines = widths.map((width, column) => wrap(cells[column] ?? '', size, width - 2 * padding));
      const height = Math.max(...lines.map(({length}) => length)) * size * 1.4 + 2 * padding;
      const top = this.#take(height);
      let x = PAGE.margin;
      lines.forEach((texts, column) => {
        texts.forEach((text, line) =>
          this.#write(text, x + padding, top - padding - size * (1 + 1.4 * line), size, row === 0),
        );
        x += widths[column]!;
      });
      const bottom = (top - height).toFixed(1);
      this.#draw(`0.75 G 0.5 w ${PAGE.margin} ${bottom} m ${x.toFixed(1)} ${bottom} l S 0 G`);
    });
    this.#y -= 12;
  }
}

/** Sets a report on pages of A4. */
export function markdownToPdf(markdown: string): Uint8Array {
  const pages = new Pages();
  for (const block of readBlocks(markdown)) {
    if (Array.isArray(block)) pages.addTable(block);
    else pages.addParagraph(block);
  }
  const {contents} = pages;
  const firstPage = 3 + FONTS.length;
  const pageIds = contents.map((_, at) => firstPage + 2 * at);
  const fonts = FONTS.map((_, at) => `/F${at + 1} ${at + 3} 0 R`).join(' ');
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${contents.length} /Kids [${pageIds.map(id => `${id} 0 R`).join(' ')}] >>`,
    ...FONTS,
    ...contents.flatMap((content, at) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${PAGE.width} ${PAGE.height}] /Resources << /Font << ${fonts} >> >> /Contents ${firstPage + 2 * at + 1} 0 R >>`,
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
