/**
 * Put what a server sends into the shape that its type promises, once, where it enters. No screen then has
 * to ask whether a text is a text.
 *
 *     const readTag = recordOf<Tag>({id: needed(aNumber), name: orElse(aText, ''), color: aText});
 *     const tags = rowsOf(readTag, body.data);
 */

/** Gives nothing for a value that it can make no sense of. */
export type Reader<Value> = (value: unknown) => Value | undefined;

/** A reader for every member. One that the type requires takes `needed` or `orElse`. */
type Shape<Row> = {
  [Name in keyof Row]-?: undefined extends Row[Name] ? Reader<Row[Name]> : (value: unknown) => Row[Name];
};

export const isPresent = <Value>(value: Value): value is NonNullable<Value> =>
  value !== null && value !== undefined;

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** A text; a number gives its digits. */
export const aText: Reader<string> = value =>
  typeof value === 'string' ? value : Number.isFinite(value) ? String(value) : undefined;

/** A number, also one that came as a text. */
export const aNumber: Reader<number> = value => {
  const number = typeof value === 'string' && value.trim() !== '' ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
};

export const aTextOrNumber: Reader<string | number> = value =>
  typeof value === 'string' ? value : aNumber(value);

export const aFlag: Reader<boolean> = value =>
  typeof value === 'boolean' ? value : typeof value === 'number' ? value !== 0 : undefined;

/** An object whose members are read where they are used. */
export const aRecord = <Row extends object>(value: unknown) => (isRecord(value) ? (value as Row) : undefined);

/** For a member that its user reads with care of his own. */
export const asItCame = <Value>(value: unknown) => value as Value;

export const oneOf =
  <const Value>(...values: Value[]): Reader<Value> =>
  value =>
    values.find(known => known === value);

export const orElse =
  <Value, const Fallback>(read: Reader<Value>, fallback: Fallback) =>
  (value: unknown): Value | Fallback =>
    read(value) ?? fallback;

const MISSING = Symbol('missing');

/** A member without which the whole record is of no use: its id, as a rule. */
export const needed = <Value>(read: Reader<Value>) => orElse(read, MISSING as Value);

/** The same reader for several members: `...each(aText, 'name', 'title')`. */
export const each = <Read, Name extends string>(read: Read, ...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, read])) as Record<Name, Read>;

/** A list without the entries that cannot be read. One that is in order stays the same object. */
export function listOf<Row>(read: Reader<Row>): Reader<Row[]> {
  return value => {
    if (!Array.isArray(value)) return undefined;
    const rows = value.map(entry => read(entry)).filter(row => row !== undefined);
    const isInOrder = rows.length === value.length && rows.every((row, place) => row === value[place]);
    return isInOrder ? (value as Row[]) : rows;
  };
}

/** The rows of a reply; none where it has no list. */
export const rowsOf = <Row>(read: Reader<Row>, value: unknown): Row[] => listOf(read)(value) ?? [];

/**
 * A record without the members that cannot be read. What is absent stays absent and null stays null, since
 * the two differ where one record is laid over another. One that is in order stays the same object.
 */
export function recordOf<Row>(shape: Shape<Row>): Reader<Row> {
  const readers = Object.entries<Reader<unknown>>(shape).map(([name, read]) => ({name, read}));
  return value => {
    if (!isRecord(value)) return undefined;
    let row = value;
    for (const {name, read} of readers) {
      const sent = value[name];
      const member = read(sent);
      if (member === MISSING) return undefined;
      if (member === sent || (member === undefined && sent === null)) continue;
      if (row === value) row = {...value};
      if (member === undefined) delete row[name];
      else row[name] = member;
    }
    return row as Row;
  };
}
