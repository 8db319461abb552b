/**
 * For an effect that asks something. The result is the effect's clean-up: an answer that comes after it, to an
 * older question or to a screen that has gone, is not taken.
 */
export function takeAnswer<Answer>(
  answer: Promise<Answer>,
  take: (answer: Answer) => void,
  takeFailure?: (failure: unknown) => void,
): () => void {
  let isWanted = true;
  void answer.then(
    value => isWanted && take(value),
    takeFailure && (failure => isWanted && takeFailure(failure)),
  );
  return () => {
    isWanted = false;
  };
}
