const TABLE = '[role=table]';
const LIST = '[role=list]';
const ITEM = '[role=listitem]';

const rowsOf = (table: Element): Element[][] =>
  [...table.querySelectorAll('[role=row]')].map(({children}) => [...children]);

/** A triple press also selects the very beginning of what follows, which may be a table. */
function rangeOf(selection: Selection): Range {
  const range = selection.getRangeAt(0).cloneRange();
  if (range.endOffset > 0) return range;
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  texts.currentNode = range.endContainer;
  const last = texts.previousNode() as Text | null;
  if (last) range.setEnd(last, last.length);
  return range;
}

/** What was meant by a selection: whole rows, or the cells between the two where it begins and ends. */
function chosenCells(table: Element, range: Range): Element[][] {
  const rows = rowsOf(table);
  const placeOf = (node: Node) => {
    const row = rows.findIndex(cells => cells.some(cell => cell.contains(node)));
    return row < 0 ? undefined : {row, column: rows[row]!.findIndex(cell => cell.contains(node))};
  };
  const start = placeOf(range.startContainer);
  const end = placeOf(range.endContainer);
  if (!start || !end) return rows.slice(start?.row ?? 0, end && end.row + 1);
  const between = (a: number, b: number) => [Math.min(a, b), Math.max(a, b) + 1] as const;
  return rows
    .slice(...between(start.row, end.row))
    .map(cells => cells.slice(...between(start.column, end.column)));
}

function tableOf(rows: Element[][]): HTMLTableElement {
  const table = document.createElement('table');
  table.border = '1';
  for (const cells of rows) {
    const row = table.insertRow();
    for (const cell of cells) row.insertCell().textContent = (cell as HTMLElement).innerText.trim();
  }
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
  const {commonAncestorContainer: node} = range;
  const around = node instanceof Element ? node : node.parentElement;
  const ownTable = around?.closest(TABLE);
  const copy = document.createElement('div');
  if (ownTable) {
    const cells = chosenCells(ownTable, range);
    if (cells.flat().length < 2) return undefined;
    copy.append(tableOf(cells));
    return copy;
  }
  const tables = [...(around?.querySelectorAll(TABLE) ?? [])].filter(table => range.intersectsNode(table));
  copy.append(range.cloneContents());
  addFirstMark(copy, range);
  if (around?.matches(LIST)) {
    const list = around.cloneNode();
    (list as Element).append(...copy.childNodes);
    copy.append(list);
  }
  if (tables.length === 0 && !copy.querySelector(LIST)) return undefined;
  for (const [index, table] of copy.querySelectorAll(TABLE).entries())
    if (tables[index]) table.replaceWith(tableOf(chosenCells(tables[index], range)));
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
  for (const element of copy.querySelectorAll('svg, iframe, button, [data-on-paper]')) element.remove();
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
