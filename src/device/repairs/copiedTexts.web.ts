const TABLE = '[role=table]';
const ROW = '[role=row]';
const LIST = '[role=list]';
const ITEM = '[role=listitem]';

/** The marked letters alone. A triple press, for one, also selects the very beginning of what follows. */
function rangeOf(selection: Selection): Range {
  const range = selection.getRangeAt(0).cloneRange();
  const {startContainer, startOffset, endContainer, endOffset} = range;
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  if (startContainer instanceof Text && startOffset === startContainer.length) {
    texts.currentNode = startContainer;
    const first = texts.nextNode();
    if (first) range.setStart(first, 0);
  }
  if (endOffset === 0) {
    texts.currentNode = endContainer;
    const last = texts.previousNode() as Text | null;
    if (last) range.setEnd(last, last.length);
  }
  return range;
}

/** A real table of the marked cells. In its first row so many before them are not marked. */
function tableOf(part: Element, unmarked: number): HTMLTableElement {
  const table = document.createElement('table');
  table.border = '1';
  for (const cells of part.querySelectorAll(ROW)) {
    const row = table.insertRow();
    for (const cell of cells.children) row.insertCell().textContent = cell.textContent.trim();
  }
  // They keep the columns together.
  if (table.rows.length > 1) for (let left = unmarked; left > 0; left--) table.rows[0]!.insertCell(0);
  return table;
}

/** Whoever marks a list begins with the first item's words. Its "1." stands before them. */
function addFirstMark(copy: HTMLElement, {startContainer, endContainer}: Range): void {
  const first = startContainer.parentElement?.closest(ITEM);
  if (!first || first.contains(endContainer)) return;
  let item: Element | undefined;
  for (let inner = copy.firstElementChild; inner; inner = inner.firstElementChild)
    if (inner.matches(ITEM)) item = inner;
  if (item?.children.length === 1) item.prepend(first.firstElementChild!.cloneNode(true));
}

/** What is selected, with real tables and lists in it; nothing where the browser's own copy will do. */
function copyOf(range: Range): HTMLElement | undefined {
  const {startContainer, commonAncestorContainer} = range;
  const copy = document.createElement('div');
  copy.append(range.cloneContents());
  addFirstMark(copy, range);
  // The clone lacks what all of it stands in, but a part of a list or table is one, too.
  let around = commonAncestorContainer instanceof Element ? commonAncestorContainer : null;
  for (const kind of [ROW, TABLE, LIST]) {
    if (!around?.matches(kind)) continue;
    const whole = around.cloneNode() as Element;
    whole.append(...copy.childNodes);
    copy.append(whole);
    around = around.parentElement;
  }
  if (!copy.querySelector(`${LIST}, ${TABLE}`)) return undefined;
  const firstRow = startContainer.parentElement?.closest(ROW)?.children ?? [];
  const unmarked = [...firstRow].findIndex(cell => cell.contains(startContainer));
  for (const [index, table] of copy.querySelectorAll(TABLE).entries())
    table.replaceWith(tableOf(table, index ? 0 : unmarked));
  return copy;
}

/**
 * Makes real lists of the selected ones. A browser leaves the marks of a real list out of the plain text, so "•"
 * and "1." are written into the items. They are given back, to be taken out again for the formatted text.
 */
function makeLists(copy: HTMLElement): Text[] {
  const marks: Text[] = [];
  for (const item of copy.querySelectorAll(ITEM)) {
    const [mark, content] = item.children;
    const first = content && document.createTreeWalker(content, NodeFilter.SHOW_TEXT).nextNode();
    if (!first || !/^(?:•|\d+\.)$/.test(mark!.textContent)) continue;
    let indent = '';
    for (let around = item.closest('li'); around; around = around.parentElement!.closest('li'))
      indent += '  ';
    const text = new Text(`${indent}${mark!.textContent} `);
    marks.push(text);
    first.parentNode!.insertBefore(text, first);
    const real = document.createElement('li');
    const number = parseInt(mark!.textContent);
    if (number) real.value = number;
    real.append(content);
    item.replaceWith(real);
  }
  for (const list of copy.querySelectorAll(LIST)) {
    const real = document.createElement(list.querySelector(':scope > li[value]') ? 'ol' : 'ul');
    real.append(...list.childNodes);
    list.replaceWith(real);
  }
  return marks;
}

/** Other programs know neither the classes nor the roles of the plain views. */
function simplify(copy: HTMLElement): void {
  const texts = document.createTreeWalker(copy, NodeFilter.SHOW_TEXT);
  const bold: Text[] = [];
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    if (Number(getComputedStyle(text.parentElement!).fontWeight) >= 600) bold.push(text);
  }
  for (const text of bold) {
    const mark = document.createElement('b');
    text.replaceWith(mark);
    mark.append(text);
  }
  for (const element of copy.querySelectorAll('*')) {
    const canBeMarked = getComputedStyle(element).webkitUserSelect !== 'none';
    if (!canBeMarked || element.matches('svg, iframe, button, [data-on-paper]')) element.remove();
  }
  for (const element of copy.querySelectorAll('*')) {
    for (const name of element.getAttributeNames())
      if (!['href', 'border', 'value'].includes(name)) element.removeAttribute(name);
  }
}

/** Tables and lists are made of plain views. A browser would copy their cells and marks one below the other. */
export function copyTextsAsMeant(): void {
  document.addEventListener('copy', event => {
    const selection = getSelection();
    const isInField = event.target instanceof Element && event.target.closest('input, textarea');
    if (event.defaultPrevented || isInField || !selection || selection.isCollapsed) return;
    const copy = copyOf(rangeOf(selection));
    if (!copy || !event.clipboardData) return;
    // Only what is in the page has its looks, and its text with line ends.
    copy.style.cssText = 'position: fixed; left: -9999px; width: 800px; white-space: pre-wrap';
    document.body.append(copy);
    const marks = makeLists(copy);
    simplify(copy);
    event.clipboardData.setData('text/plain', copy.innerText);
    for (const mark of marks) mark.remove();
    event.clipboardData.setData('text/html', copy.innerHTML);
    copy.remove();
    event.preventDefault();
  });
}
