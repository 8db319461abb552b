/** Whether a block of code is one, by its language. */
export const isDiagram = (language: string | null | undefined): boolean =>
  language?.toLowerCase() === 'mermaid';

/** Says how the diagram looks, and nothing to its reader. */
const SETTING =
  /^(?:%%|(?:style|classDef|class|linkStyle|click|direction|dateFormat|axisFormat|autonumber|(?:de)?activate|subgraph|section)\b|end$)/;
/** `A[Offer]`, `b{"Sent?"}`, `root((Plan))`. */
const NODE =
  /([\w\u4e00-\u9fff]+)(?:\[[[(/\\]?|\([([]?|\{\{?)(?:"([^"]+)"|(.+?))(?:[\])/\\]?\]|[\])]?\)|\}?\})(?::::\w+)?/g;
/** An arrow of any form, with the words on it: `-- yes -->`, `-->|yes|`, `->>`. */
const ARROW = /\s*(?:(?:--|==|-\.)\s+([^>|]+?)\s+)?<?(?:[-=.]+[>)]+|-{3,})\s*[+-]?(?:\|"?(.+?)"?\|)?\s*/;
/** What an entry of a schedule is called by others, before its dates. */
const OWN_NAMES = /：(?:(?:done|active|crit|milestone|[a-z]\w*) *, *)+/;

/**
 * What a diagram says, a line for each of its own, for readers that cannot draw it. Nobody is to get its program text.
 */
export function diagramWords(source: string): string[] {
  const names = new Map<string, string>();
  const nameOf = (text: string) => names.get(text) ?? text.replace(/^"|"$/g, '');
  const lines = source
    .split(/[\n;]/)
    .map(line => line.trim())
    .filter(line => line && !SETTING.test(line))
    .map(line =>
      line.replace(NODE, (_all, id: string, quoted?: string, plain = '') => {
        names.set(id, (quoted ?? plain).replace(/<br\s*\/?>/g, ' '));
        return id;
      }),
    );
  return lines.flatMap((line, at) => {
    const [, id, name] = /^(?:participant|actor) +(\S+)(?: +as +(.+))?$/.exec(line) ?? [];
    if (id) names.set(id, name ?? id);
    const title = /\btitle +(.+)/.exec(line)?.[1];
    if (id || (at === 0 && !title)) return [];
    if (title) return title;
    const [way = '', ...said] = line.split(/ *: */);
    const parts = way.split(ARROW);
    const steps = parts.map((part, place) => {
      // Between two steps stand the words on the arrow, in one place or the other.
      if (place % 3 === 0) return part.split(/ +& +/).map(nameOf).join('、');
      return place % 3 === 1 ? ` → ${part ? `（${part}）` : ''}` : part ? `（${part}）` : '';
    });
    return [steps.join(''), ...said.map(nameOf)].join('：').replace(OWN_NAMES, '：');
  });
}
