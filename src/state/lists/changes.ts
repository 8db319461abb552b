export type Change<Row> = (rows: Row[]) => Row[];

interface Question<Row> {
  /** Makes the changes in its answer, too. */
  replay(rows: Row[]): Row[];
  end(): void;
}

export interface Changes<Row> {
  /** Call it as a question goes out. */
  begin(): Question<Row>;
  /** `source` is the question by whose answer the change was learnt: to later ones that is nothing new. */
  note(change: Change<Row>, source?: Question<Row>): void;
}

/** What is changed here while an answer is on its way is not in that answer, and must not be undone by it. */
export function createChanges<Row>(): Changes<Row> {
  const open = new Map<Question<Row>, Change<Row>[]>();
  return {
    begin() {
      const made: Change<Row>[] = [];
      const question = {
        replay: (rows: Row[]) => made.reduce((list, change) => change(list), rows),
        end: () => void open.delete(question),
      };
      open.set(question, made);
      return question;
    },

    note(change, source) {
      for (const [question, made] of open) {
        if (question === source) return;
        made.push(change);
      }
    },
  };
}
