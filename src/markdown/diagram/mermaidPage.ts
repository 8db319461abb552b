import {getEnvVar} from '@/core/env';
import {escapeHtml} from '@/core/escapeHtml';
import {PAGE_LOOK} from '@/ui/pageLook';

/** Of the library's version 11.12.3. A page runs no other file, wherever it is loaded from. */
const LIBRARY_HASH = 'sha384-jFhLSLFn4m565eRAS0CDMWubMqOtfZWWbE8kqgGdU+VHbJ3B2G/4X8u+0BM8MtdU';

const REPLACEMENTS: Record<string, string> = {
  '\u201d': '"',
  '\u201c': '"',
  '，': ',',
  '。': '.',
  '；': ';',
  '：': ':',
  '（': '(',
  '）': ')',
  '【': '[',
  '】': ']',
  '｛': '{',
  '｝': '}',
  '！': '!',
  '？': '?',
  '—': '-',
  '…': '...',
};
const MARK = `[${Object.keys(REPLACEMENTS).join('')}]`;
/** What stands in brackets or quotes is the user's to read. */
const LABEL = '\\[[^\\][\\n]*\\]|\\([^()\\n]*\\)|\\{[^{}\\n]*\\}|"[^"\\n]*"|\\|[^|\\n]*\\|';
const LABEL_OR_MARK = new RegExp(`${LABEL}|${MARK}`, 'g');
const WITH_PARENTHESES = /\[(?![(/\\])([^\][\n"]*[()][^\][\n"]*)\]/g;

/** A source that the library can't read, with Latin marks for Chinese ones between its labels. */
export const preprocessContent = (text: string): string =>
  text
    .replace(/【([^【】\n]*)】/g, '[$1]')
    .replace(LABEL_OR_MARK, part => REPLACEMENTS[part] ?? part)
    .replace(WITH_PARENTHESES, '["$1"]');

const PIE_COLORS = [
  '#BBDEFB',
  '#FFE0B2',
  '#C8E6C9',
  '#F8BBD0',
  '#D1C4E9',
  '#FFCCBC',
  '#B2DFDB',
  '#FFF9C4',
  '#FFCDD2',
  '#CFD8DC',
  '#E1BEE7',
  '#C5E1A5',
];

/** Of bars and lines. The library's own are too pale for this ground. */
const PLOT_COLORS = ['#40D2BF', '#5369D8', '#FFA94D', '#F06A6A', '#9775FA', '#69B34C'];

const PICTURE_DENSITY = 2;

const SETTINGS = {
  // The page starts the drawing itself, to know when it is there to be measured.
  startOnLoad: false,
  securityLevel: 'strict',
  theme: 'base',
  themeVariables: {
    primaryColor: '#E3F2FD',
    primaryTextColor: '#1E293B',
    primaryBorderColor: '#64748B',
    lineColor: '#64748B',
    secondaryColor: 'rgba(239, 242, 245, 1)',
    tertiaryColor: '#F3E5F5',
    xyChart: {backgroundColor: 'transparent', plotColorPalette: PLOT_COLORS.join()},
    ...Object.fromEntries(PIE_COLORS.map((color, index) => [`pie${index + 1}`, color])),
  },
  flowchart: {useMaxWidth: true, htmlLabels: true, curve: 'basis'},
  sequence: {useMaxWidth: true, wrap: true},
  gantt: {useMaxWidth: true},
  // With the space around it, a whole chart fits into the view.
  xyChart: {height: 400},
};

// The library measures texts in a box of its own inside, which must not shrink around them.
const STYLE = `${PAGE_LOOK}
* {margin: 0; box-sizing: border-box}
body {
  padding: 16px; overflow-x: auto; -webkit-overflow-scrolling: touch;
  background: rgba(239, 242, 245, 1);
}
.mermaid {
  display: flex; justify-content: center; align-items: center; min-height: 200px; padding: 16px;
  border-radius: 8px; background: rgba(239, 242, 245, 1);
}
.mermaid > div {width: 100%}
.mermaid:not([data-processed]) {visibility: hidden}
.mermaid svg {display: block; margin: 0 auto; max-width: 100%; height: auto}
.node rect, .node circle, .node ellipse, .node polygon, .node path {fill: #f8f9fa; stroke: #6c757d; stroke-width: 2px}
.nodeLabel {color: #212529; font-weight: 500}
.edgePath .path, .flowchart-link {stroke: #6c757d; stroke-width: 2px}
.edgeLabel {color: #6c757d; background: white}
`;

/** Once more from within the drawing, for the kinds where the library's own rules go before the page's. */
const DRAWING_STYLE = `&:where(.flowchart, .classDiagram) {
  .node rect:where(:not(.text)), .node circle, .node ellipse, .node polygon, .node path {
    fill: #f8f9fa; stroke: #6c757d; stroke-width: 2px;
  }
  .nodeLabel {color: #212529}
  .flowchart-link, .marker {stroke: #6c757d}
  .marker {fill: #6c757d}
  .flowchart-link:where(:not(.edge-thickness-thick, .edge-thickness-invisible)) {stroke-width: 2px}
  .edgeLabel {color: #6c757d}
  .edgeLabel p {background-color: white}
}`;
/** In the settings that a source may bring. */
const HAS_OWN_THEME = /\btheme\w*["']?\s*:/;

/** A page that draws the diagram and tells the app its height. */
function buildMermaidPage(source: string): string {
  const settings = HAS_OWN_THEME.test(source) ? SETTINGS : {...SETTINGS, themeCSS: DRAWING_STYLE};
  return `<!DOCTYPE html>
<html>
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0, maximum-scale=5.0, user-scalable=yes">
<script src="${getEnvVar('EXPO_PUBLIC_DIAGRAM_LIBRARY_URL')}" integrity="${LIBRARY_HASH}" crossorigin="anonymous"></script>
<style>${STYLE}</style>
</head>
<body>
<div class="mermaid">
${escapeHtml(source)}
</div>
<script>
const send = message => window.ReactNativeWebView.postMessage(JSON.stringify(message));
const findDrawing = () => document.querySelector('.mermaid svg');
function checkHeight() {
  const drawing = findDrawing();
  const height = drawing ? drawing.getBoundingClientRect().height : 0;
  // A low drawing stands in a higher box, which would scroll in a frame of the drawing's height.
  if (height > 0) send({type: 'diagramHeight', height: Math.max(height + 64, document.body.offsetHeight)});
}
// The app shows this picture where it cannot show the page, as in a shared image.
function sendPicture() {
  const drawing = findDrawing();
  if (!drawing) return;
  const {width, height} = drawing.getBoundingClientRect();
  const copy = drawing.cloneNode(true);
  copy.setAttribute('width', width);
  copy.setAttribute('height', height);
  copy.prepend(document.querySelector('style').cloneNode(true));
  const image = new Image();
  image.onload = () => {
    const canvas = document.createElement('canvas');
    canvas.width = ${PICTURE_DENSITY} * width;
    canvas.height = ${PICTURE_DENSITY} * height;
    canvas.getContext('2d').drawImage(image, 0, 0, canvas.width, canvas.height);
    send({type: 'diagramPicture', uri: canvas.toDataURL(), width, height});
  };
  image.src = 'data:image/svg+xml;charset=utf-8,' + encodeURIComponent(new XMLSerializer().serializeToString(copy));
}
async function draw() {
  const box = document.querySelector('.mermaid');
  const isReadable = await mermaid.parse(box.textContent, {suppressErrors: true}).catch(() => false);
  if (!isReadable) box.textContent = ${JSON.stringify(preprocessContent(source)).replaceAll('<', '\\u003c')};
  // What the library cannot read it draws as an error of its own.
  await mermaid.run().catch(() => {});
  // At once: a frame out of sight is given no moment to draw.
  checkHeight();
  setTimeout(checkHeight, 250);
  sendPicture();
}
try {
  mermaid.initialize(${JSON.stringify(settings)});
  draw();
} catch (error) {
  console.error('Mermaid initialization error:', error);
  send({type: 'error', message: error.message});
}
</script>
</body>
</html>`;
}

const MOST_PAGES = 20;
const pages = new Map<string, string>();

/** Keeps a page for the diagrams that come back; the oldest makes room. */
export function rememberMermaidHtml(key: string, page: string): string {
  pages.delete(key);
  pages.set(key, page);
  if (pages.size > MOST_PAGES) pages.delete(pages.keys().next().value!);
  return page;
}

export function getMermaidPage(source: string): string {
  const key = source.trim();
  return pages.get(key) ?? rememberMermaidHtml(key, buildMermaidPage(source));
}
