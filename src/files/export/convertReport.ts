import {convertMarkdown, type DocumentFormat} from '@/api/files';
import {failureText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {markdownForExport} from '@/markdown/markdownForExport';
import type {FileItem} from '@/state/workspace/types';

const FRONT_MATTER = /^---\n[\s\S]*?\n---\n/;

/** Fonts with Chinese characters, which the document converter does not choose by itself. */
const CHINESE_FONTS = String.raw`---
mainfont: Noto Serif
sansfont: Noto Sans
monofont: Noto Sans Mono
CJKmainfont: Noto Serif CJK SC
CJKsansfont: Noto Sans CJK SC
CJKmonofont: WenQuanYi Zen Hei Mono
header-includes:
  - \usepackage{fontspec}
  - \usepackage{xeCJK}
  - \setCJKmainfont{Noto Serif CJK SC}
  - \setCJKsansfont{Noto Sans CJK SC}
  - \setCJKmonofont{WenQuanYi Zen Hei Mono}
---
`;

/** Puts the font settings before a text that has no settings of its own. */
export const buildPdfReadyMarkdown = (markdown: string): string =>
  !markdown || FRONT_MATTER.test(markdown) ? markdown : CHINESE_FONTS + markdown;

/** The service has rules of its own for what is markup. The settings at the beginning are no text. */
function forService(markdown: string): string {
  const settings = FRONT_MATTER.exec(markdown)?.[0] ?? '';
  return settings + markdownForExport(markdown.slice(settings.length));
}

const FORMATS = {
  pdf: {
    mimeType: 'application/pdf',
    logTag: 'export file as pdf failed:',
  },
  docx: {
    mimeType: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    logTag: 'export file as doc failed:',
  },
} as const;

interface Conversion {
  format: DocumentFormat;
  file: FileItem | null;
  markdown: string;
  accessToken?: string;
  /** What the user reads when there is no document. */
  failureToast: string;
}

/** Turns a report into a document to be saved; undefined, and the user told, when that fails. */
export async function convertReport({format, file, markdown, accessToken, failureToast}: Conversion) {
  const {mimeType, logTag} = FORMATS[format];
  const filename = (file?.meta.file_name ?? '').replace(/\.(md|markdown)$/i, '') || 'document';
  try {
    const converted = await convertMarkdown(
      format,
      {markdown: buildPdfReadyMarkdown(forService(markdown)), filename},
      accessToken,
    );
    return {
      filename: converted.filename || `document.${format}`,
      mimeType: converted.mimeType || mimeType,
      base64: converted.contentBase64,
    };
  } catch (error) {
    console.error(logTag, failureText(error, '未知错误'));
    showToast(failureToast, 'error');
    return undefined;
  }
}
