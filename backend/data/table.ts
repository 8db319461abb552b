/** Orders records by a time text, the latest first; among equals the one that came later. */
export function newestFirst<Field extends string>(field: Field) {
  type Row = Record<Field, string> & {id: number};
  return (a: Row, b: Row): number => (a[field] === b[field] ? b.id - a.id : a[field] < b[field] ? 1 : -1);
}

/** Records of one kind, in the order in which they came. */
export class Table<Row extends {id: number}> {
  #rows = new Map<number, Row>();
  #groups = new Map<unknown, Row[]>();
  #nextId: number;
  #fill: (id: number) => Row;
  #groupKey: (row: Row) => unknown;

  /**
   * `fill` gives a new record's default values. `groupKey` names the value that `group` looks up; it must
   * not change during a record's life.
   */
  constructor(firstId: number, fill: (id: number) => Row, groupKey: (row: Row) => unknown = () => undefined) {
    this.#nextId = firstId;
    this.#fill = fill;
    this.#groupKey = groupKey;
  }

  insert(values: Partial<Row> = {}): Row {
    const id = values.id ?? this.#nextId;
    if (this.#rows.has(id)) throw new Error(`A record with the id ${id} exists already`);
    this.#nextId = Math.max(this.#nextId, id + 1);
    const row = {...this.#fill(id), ...values, id};
    this.#rows.set(id, row);
    const key = this.#groupKey(row);
    const group = this.#groups.get(key);
    if (group) group.push(row);
    else this.#groups.set(key, [row]);
    return row;
  }

  get(id: number): Row | undefined {
    return this.#rows.get(id);
  }

  /** The records that share this value, as a list that must not be changed. */
  group(key: unknown): readonly Row[] {
    return this.#groups.get(key) ?? [];
  }

  all(): Row[] {
    return [...this.#rows.values()];
  }

  filter(test: (row: Row) => boolean): Row[] {
    return this.all().filter(test);
  }

  find(test: (row: Row) => boolean): Row | undefined {
    for (const row of this.#rows.values()) if (test(row)) return row;
    return undefined;
  }

  delete(id: number): boolean {
    const row = this.#rows.get(id);
    if (!row) return false;
    this.#rows.delete(id);
    const key = this.#groupKey(row);
    const rest = this.group(key).filter(other => other !== row);
    if (rest.length > 0) this.#groups.set(key, rest);
    else this.#groups.delete(key);
    return true;
  }

  deleteGroup(key: unknown): void {
    for (const {id} of this.group(key)) this.#rows.delete(id);
    this.#groups.delete(key);
  }

  deleteWhere(test: (row: Row) => boolean): void {
    for (const row of this.filter(test)) this.delete(row.id);
  }

  get size(): number {
    return this.#rows.size;
  }
}
