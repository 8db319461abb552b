import type {FileItem} from '../types';

const ICONS: Readonly<Record<string, string>> = {
  PDF: 'file/pdf.png',
  CSV: 'file/csv.png',
  DOCX: 'file/docx.png',
  DOC: 'file/docx.png',
  PPTX: 'file/pptx.png',
  PPT: 'file/pptx.png',
  RTF: 'file/rtf.png',
  HTML: 'file/html.png',
  MD: 'file/md.png',
  MARKDOWN: 'file/md.png',
  TXT: 'file/txt.png',
  XLSX: 'file/xlsx.png',
  XLS: 'file/xlsx.png',
  TEN: 'file/tendata.png',
};

/** The built-in picture of a file type; "TEN" stands for trade data. */
export const getFileIcon = (type: string): string => ICONS[type.toUpperCase()] ?? 'file/txt.png';

/** The type by which a file gets its picture. */
export function iconKeyOf({meta}: FileItem): string {
  if (meta.type === 'tendata') return 'TEN';
  return meta.file_name.split('.').pop()?.toUpperCase() || 'FILE';
}
