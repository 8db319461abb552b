import type {EmailMessageDetail} from '@/api/email';
import {PAGE_LOOK} from '@/ui/pageLook';

/** An element's end or a tag with an attribute: "<PO-2026-118.pdf>" and "lead time < approx. 30 days" hold neither. */
const ELEMENT = /<(?:!doctype|(?:br|p)\s*\/?>|\/[a-z]+\d?\s*>|[a-z]+\s+[a-z-]+\s*=\s*["'])/i;

const STYLE = `${PAGE_LOOK}
html {background: #fff; color-scheme: only light !important}
body {margin: 0; padding: 16px; font-size: 15px; line-height: 1.6; color: #1f2937; overflow-wrap: break-word}
img {max-width: 100%; height: auto}
table {max-width: 100%}
a {color: #3b82f6; text-decoration: none}
pre {padding: 12px; border-radius: 6px; background: #f3f4f6; overflow-x: auto}
td pre {white-space: pre-wrap}
blockquote {margin: 0; padding-left: 16px; border-left: 4px solid #e5e7eb; color: #6b7280}`;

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

/** A whole page, a plain text, or neither. */
export function bodyOf({body_html, body_text}: Partial<EmailMessageDetail>): {page?: string; text?: string} {
  if (body_html?.trim()) return {page: pageOf(body_html)};
  if (!body_text?.trim()) return {};
  // Some servers hand HTML over as the text.
  return ELEMENT.test(body_text) ? {page: pageOf(body_text)} : {text: body_text};
}
