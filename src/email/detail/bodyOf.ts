import type {EmailMessageDetail} from '@/api/email';
import {PAGE_LOOK} from '@/ui/pageLook';

const tagOf = (names: string) => new RegExp(`</?(?:${names})(?:\\s*/?|\\s+[\\w-]+\\s*=[^<>]*)>`, 'i');
/** With these HTML makes its lines, and with those it marks words. "<PO>", "<Li Wei>" and "<a@x.de>" are neither. */
const LINE = tagOf('html|body|div|p|br|table|ul|ol|h[1-6]|blockquote|center|pre');
const WORD = tagOf('a|b|i|u|em|strong|span|font|img');

/** What shows no word, as a browser reads it: without their end these go on to the end of the page. */
const SILENT = /<!--[^]*?(?:-->|$)|<(style|script|title)\b[^]*?(?:<\/\1\s*>|$)/gi;
const BLANK = /<[^<>]*>|&(?:nbsp|zwnj|#160|#xa0|#8203);|[\s\u200b]+/gi;
/** A picture of one pixel only tells the sender that his mail was opened. */
const PICTURE = /<(?:hr|svg|video|img(?![^<>]*\s(?:width|height)\s*=\s*["']?[01]\b))\b/i;
const drawsNothing = (html: string) =>
  !PICTURE.test(html) && html.replace(SILENT, '').replace(BLANK, '') === '';

const STYLE = `${PAGE_LOOK}
html {color: #1f2937; color-scheme: only light !important}
:root:root, :root body {overflow: visible !important}
body {margin: 0; padding: 16px; box-sizing: border-box; font-size: 15px; line-height: 1.6; overflow-wrap: break-word}
img {max-width: 100%; height: auto}
table {max-width: 100%}
a {text-decoration: none}
pre {padding: 12px; border-radius: 6px; background: rgb(107 114 128 / 8%); overflow-x: auto}
td pre {white-space: pre-wrap}
blockquote {margin: 0; padding-left: 16px; border-left: 4px solid #e5e7eb}
:where(body:not([bgcolor], [text], [link])) a {color: #3b82f6}
:where(body:not([bgcolor], [text], [link])) blockquote {color: #6b7280}`;

// Android's web view has no sandbox: with its scripts off it would still send forms and load frames.
const POLICY = "script-src 'none'; object-src 'none'; frame-src 'none'; form-action 'none'";

/** With its first letter spelled as a sign, a name means nothing to a tag, while a text or an address reads the same. */
const disarm = (name: string) => `&#${name.charCodeAt(0)};${name.slice(1)}`;

// No policy stops a page that sends itself elsewhere, but the attribute that asks for it has one spelling only.
const withoutRefresh = (html: string) => html.replace(/http-equiv/gi, disarm);

// The mail lies on white whatever the system's look is: the letters meant for a dark ground would vanish there.
const inLightLook = (html: string) =>
  html.replace(/\(\s*prefers-color-scheme\s*:\s*dark\s*\)/gi, '(max-width: 0)');

/**
 * Every link opens a page of its own: most sites refuse to be shown inside another one. One to a place in the mail
 * stays there. With a `rel` of its choice a mail could let the opened page lead the app's window away.
 */
const withOwnLinks = (html: string) =>
  html
    .replace(
      /([\s"'/])(target|rel)(?=\s*=)(?!\s*=\s*(["']?)stylesheet\3[\s/>])/gi,
      (_all, before: string, name: string) => before + disarm(name),
    )
    .replace(/<(a|area)(?=\s[^<>]*href\s*=\s*["']?#)/gi, '<$1 target="_self"');

// The base keeps the mail's relative addresses from meaning the app's own pages.
// Firefox goes by the page's own word, not its frame's, for what a link tells of where it stood.
const pageOf = (html: string) => `<!DOCTYPE html><html><head><meta charset="utf-8">
<meta name="referrer" content="no-referrer">
<meta http-equiv="Content-Security-Policy" content="${POLICY}"><base href="about:srcdoc" target="_blank">
<meta name="viewport" content="width=device-width, initial-scale=1.0, maximum-scale=1.0, user-scalable=no">
<style>${STYLE}</style></head><body>${withOwnLinks(withoutRefresh(inLightLook(html)))}</body></html>`;

/**
 * Some servers hand HTML over as the text. It makes its lines itself; a text with lines of its own would lose them, and
 * all that stands in angle brackets.
 */
const isHtml = (text: string) => LINE.test(text) || (WORD.test(text) && !text.trim().includes('\n'));

/** A whole page, a plain text, or neither. */
export function bodyOf({body_html = '', body_text = ''}: Partial<EmailMessageDetail>): {
  page?: string;
  text?: string;
} {
  if (!drawsNothing(body_html)) return {page: pageOf(body_html)};
  if (!isHtml(body_text)) return body_text.trim() ? {text: body_text} : {};
  return drawsNothing(body_text) ? {} : {page: pageOf(body_text)};
}
