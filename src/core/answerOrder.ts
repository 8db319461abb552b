/** Numbers the questions on one subject, so that an older answer never replaces a newer one. */
interface AnswerOrder {
  /** Takes a question's number as it goes out. */
  ask(): number;
  /** Whether the answer to a later question is shown already. */
  isOutdated(number: number): boolean;
  /** Notes whose answer is shown. */
  show(number: number): void;
}

export function createAnswerOrder(): AnswerOrder {
  let asked = 0;
  let shown = 0;
  return {
    ask: () => ++asked,
    isOutdated: number => number < shown,
    show(number) {
      shown = number;
    },
  };
}
