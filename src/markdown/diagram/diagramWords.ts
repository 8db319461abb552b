/** Says how the diagram looks, and nothing to its reader. */
const SETTING =
  /^(?:(?:style|classDef|class|linkStyle|click|direction|dateFormat|axisFormat|tickInterval|todayMarker|excludes|includes|weekday|autonumber|activate|deactivate|columns)\b|end$|::|[{}]*$)/;

const ID = '([\\w\\u4e00-\\u9fff]+(?:[-.][\\w\\u4e00-\\u9fff]+)*)';
/** What stands around the text of a step, as in `A[Offer]`, `b{"Sent?"}`, `root((Plan))`. */
const TEXT =
  '(?:[[({]+/?\\s*"([^"]*)"\\s*/?[\\])}]+|\\[+/?([^\\]]*?)/?\\]+|\\(+\\[?([^)]*?)\\]?\\)+|\\{+([^}]*)\\}+)';
/** A step with its text, or the words on an arrow, which may look like one. */
const STEP = new RegExp(`\\|[^|]*\\||${ID}${TEXT}(?::::\\w+)?`, 'g');
const POINT = new RegExp(`^${ID}?${TEXT}$`);
/** An arrow of any form, with the words on it: `-- yes -->`, `-->|yes|`. */
const ARROW =
  /\s*(?:(?:--|==|-\.)\s*([^-=.>|\s][^>|]*?)\s*)?<?(?:[-=.]+>|[-=]{3,}|-\.+-|--[ox](?=\s)|~{3,})\s*(?:\|([^|]*)\|)?\s*/;
const MESSAGE = /^([^:]+?)\s*(?:<<)?--?(?:>>?|x|\))\s*[+-]?\s*([^:]+?)\s*(?::\s*(.*))?$/;
/** What only opens a part of a talk, or says where a note stands. */
const TALK = /^(?:alt|else|opt|loop|par|and|critical|option|break|(?:box|rect)\b.*|note [^:]+:)(?:\s+|$)/i;
const UNITS: Readonly<Record<string, string>> = {h: ' 小时', d: ' 天', w: ' 周', M: ' 个月', y: ' 年'};

const plain = (text: string): string =>
  text
    .replace(/<br\s*\/?>/gi, ' ')
    .replace(/#quot;/g, '"')
    .replace(/\*\*|`|^\s*"|"\s*$/g, '')
    .trim();

/** Entries have short names, by which others call them. */
const namesOf = (names: ReadonlyMap<string, string>, ids: string, sign: RegExp | string): string =>
  ids
    .split(sign)
    .map(id => names.get(id) ?? plain(id))
    .join('、');

function stepWords(lines: readonly string[]): string[] {
  const names = new Map<string, string>();
  const ways = lines
    .flatMap(line =>
      line
        .replace(/@\{.*?label:\s*("[^"]*").*?\}/g, '[$1]')
        .replace(/^subgraph\s+(?:(\S+)\s+(?=\[))?/, '$1')
        .replace(STEP, (all, id?: string, ...texts: (string | undefined)[]) => {
          if (id) names.set(id, plain(texts.find(Boolean) ?? ''));
          return id ?? all;
        })
        .replace(/:::\w+/g, '')
        .split(';'),
    )
    .map(way => way.trim().split(ARROW));
  const walked = new Set(ways.filter(way => way.length > 1).flatMap(way => way.join('&').split(/\s*&\s*/)));
  return ways.flatMap(way => {
    // A step that is only named here stands in its place on the way.
    if (way.length === 1 && (!way[0] || walked.has(way[0]))) return [];
    // Between two steps stand the words on the arrow, in one place or the other.
    const words = way.map((part = '', place) =>
      place % 3 === 0
        ? namesOf(names, part, /\s+&\s+/)
        : `${place % 3 === 1 ? ' → ' : ''}${part && `（${plain(part)}）`}`,
    );
    return words.join('');
  });
}

function talkWords(lines: readonly string[]): string[] {
  const names = new Map<string, string>();
  return lines.flatMap(told => {
    const line = told.replace(/^(".+") as (\S+)$/, 'actor $2 as $1').replace(/\[\*\]/g, '●');
    const [, id, name] = /^(?:create\s+)?(?:participant|actor)\s+(\S+)(?:\s+as\s+(.+))?$/.exec(line) ?? [];
    if (id) names.set(id, plain(name ?? id));
    if (id) return [];
    const [, from, to, said] = MESSAGE.exec(line) ?? [];
    if (from && to)
      return namesOf(names, from, '、') + ' → ' + namesOf(names, to, '、') + (said ? `：${plain(said)}` : '');
    return plain(line.replace(TALK, '')) || [];
  });
}

function scheduleWords(lines: readonly string[]): string[] {
  const names = new Map<string, string>();
  return lines.map(line => {
    const [name = '', dates = ''] = line.split(/\s*:\s*(.*)/);
    const said = dates.split(/\s*,\s*/).flatMap(part => {
      if (/^[a-z_]\w*$/i.test(part)) names.set(part, plain(name));
      if (!part || names.has(part)) return [];
      return part
        .replace(/^after\s+(.+)/, (_all, ids: string) => `${namesOf(names, ids, ' ')}之后`)
        .replace(/^([\d.]+)([hdwMy])$/, (_all, count: string, unit: string) => count + UNITS[unit]);
    });
    return [plain(name), said.join('，')].filter(Boolean).join('：');
  });
}

const listWords = (lines: readonly string[]): string[] =>
  lines.map(line =>
    line
      .replace(POINT, (_all, _id, ...texts: (string | undefined)[]) => texts.find(Boolean) ?? '')
      .replace(/^:\s*/, '')
      .split(/\s*:\s*/)
      .map(plain)
      .join('：'),
  );

/** Of any other kind, the words without the signs between them. */
const looseWords = (lines: readonly string[]): string[] =>
  lines.flatMap(line => line.match(/[\w\u00c0-\uffef%$][\w\u00c0-\uffef.,%$/-]*/g)?.join(' ') ?? []);

const READERS: readonly [kind: RegExp, read: (lines: readonly string[]) => string[]][] = [
  [/^(?:flowchart|graph)/, stepWords],
  [/^(?:sequence|state)Diagram/, talkWords],
  [/^gantt/, scheduleWords],
  [/^(?:pie|mindmap|timeline|journey)/, listWords],
];

/**
 * What a diagram says, a line for each of its own, for readers that cannot draw it. Nobody is to get its program text.
 */
export function diagramWords(source: string): string[] {
  const [, title, body = ''] =
    /^\s*(?:---\n(?:[^]*?\btitle:\s*(.+))?[^]*?\n---\s*\n)?([^]*)$/.exec(source) ?? [];
  const [first = '', ...others] = body
    .replace(/%%\{[^]*?\}%%|%%.*/g, '')
    .split('\n')
    .map(line => line.trim())
    .filter(Boolean);
  const [kind = ''] = first.split(/[\s;]/);
  const begun = first.slice(kind.length).replace(/^\s*(?:TB|TD|BT|RL|LR|showData|horizontal)?\b[\s;]*/, '');
  const read = READERS.find(([known]) => known.test(kind))?.[1] ?? looseWords;
  const lines = [begun, ...others]
    .filter(line => line && !SETTING.test(line))
    .map(line =>
      line.replace(/^(?:title|section|state|[xy]-axis|quadrant-\d|bar|line)\s+(?![-=])|\s*\{$/g, ''),
    );
  return [...(title ? [plain(title)] : []), ...read(lines)];
}
