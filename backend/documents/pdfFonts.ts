/** Widths of Helvetica's characters from the blank to "~", in thousandths of the size. */
const WIDTHS = [
  278, 278, 355, 556, 556, 889, 667, 191, 333, 333, 389, 584, 278, 333, 278, 278, 556, 556, 556, 556, 556,
  556, 556, 556, 556, 556, 278, 278, 584, 584, 584, 556, 1015, 667, 667, 722, 722, 667, 611, 778, 722, 278,
  500, 667, 556, 833, 722, 778, 667, 778, 722, 667, 611, 722, 667, 944, 667, 667, 611, 278, 278, 278, 469,
  556, 333, 556, 556, 500, 556, 556, 278, 556, 556, 222, 222, 500, 222, 833, 556, 556, 556, 556, 333, 500,
  278, 556, 500, 722, 500, 500, 500, 334, 260, 334, 584,
];

/** Every reader has these typefaces or takes similar ones of its own, so none is part of the file. */
export const FONTS = [
  '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UTF16-H /DescendantFonts [<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 5 >> /DW 1000 /FontDescriptor << /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >> >>] >>',
];

/** The character's number in the Latin typeface; undefined for one of the Chinese typeface. */
function latinCode(character: string): number | undefined {
  if (character === '•') return 0x95;
  const code = character.codePointAt(0) ?? 0;
  return (code >= 0x20 && code < 0x7f) || (code >= 0xa0 && code <= 0xff) ? code : undefined;
}

export function widthOf(character: string, size: number): number {
  if (latinCode(character) === undefined) return size;
  // "ü" is as wide as "u".
  const plain = character.normalize('NFD').charCodeAt(0);
  return ((WIDTHS[plain - 0x20] ?? 556) * size) / 1000;
}

/** The operators that show a line at the text's present place. */
export function showText(line: string, size: number): string {
  return (line.match(/[ -~\xa0-\xff•]+|[^ -~\xa0-\xff•]+/g) ?? [])
    .map(run => {
      const isLatin = latinCode(run.charAt(0)) !== undefined;
      const bytes = isLatin
        ? Buffer.from(Array.from(run, character => latinCode(character) ?? 0x20))
        : Buffer.from(run, 'utf16le').swap16();
      return `/F${isLatin ? 1 : 2} ${size} Tf <${bytes.toString('hex')}> Tj`;
    })
    .join(' ');
}
