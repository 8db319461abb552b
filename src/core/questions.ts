import {createRetries} from './request/retries';

/*
 * Does this answer still count? While it was on its way the user may have signed out, gone elsewhere, asked again or
 * changed what it tells of. Nobody keeps a flag, a number or a token of his own for that:
 *
 *     // in an effect: the clean-up drops the answer
 *     useEffect(() => takeAnswer(readText(key), setText), [key]);
 *
 *     // in a store: nothing comes of an answer that no longer counts, and one that was lost is asked for again
 *     const questions = createQuestions(() => session?.userId);
 *     const answer = await questions.ask('tags', getProspectTags(), refreshTags);
 *     if (!answer) return;
 *
 *     // between several steps
 *     const isWanted = questions.watch();
 *     await save();
 *     if (!isWanted()) return;
 *
 * What a screen reads for itself has `useAnswer.ts`, which tells its phase too; what a press starts in a dialog has
 * `ui/useOneTask.ts`, and a list that comes in pages its reader.
 */

interface Answer {
  data?: unknown;
  /** Nobody answered. */
  noAnswer?: boolean;
}

export type Questions = ReturnType<typeof createQuestions>;

/** For a store. `asker` names for whom and about what it asks: once that is another, no former answer counts. */
export function createQuestions(asker: () => unknown) {
  const retries = createRetries();
  let asked = 0;
  /** By subject: the latest question that was answered. */
  const answered = new Map<string, number>();

  /** Call it before a wait. The result tells afterwards whether the asker is still the same. */
  function watch(): () => boolean {
    const own = asker();
    return () => Object.is(asker(), own);
  }

  return {
    ...retries,
    watch,

    /**
     * Gives nothing when another asks by now, or when a later question on the subject was answered before. What went
     * unanswered is asked for again by `askAgain`.
     */
    async ask<Given extends Answer>(
      subject: string,
      answer: Promise<Given>,
      askAgain?: () => unknown,
    ): Promise<Given | undefined> {
      const isWanted = watch();
      const number = ++asked;
      const given = await answer;
      if (!isWanted() || number < (answered.get(subject) ?? 0)) return undefined;
      if (askAgain) retries.note(subject, given.noAnswer, () => isWanted() && askAgain());
      // A later refusal takes nothing from an earlier answer.
      if (given.data !== undefined && given.data !== null) answered.set(subject, number);
      return given;
    },

    /** What the user has just changed is newer than every answer that is on its way. */
    outdate: (subject: string) => void answered.set(subject, ++asked),
  };
}

/** For an effect, whose clean-up it gives: what comes after that, for an older question or a screen that has gone, is not taken. */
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
