import {useState} from 'react';
import type {MessageRating, RatingTag} from '@/api/messages';
import type {ClientResult} from '@/api/results';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aText, oneOf, orElse, recordOf} from '@/core/readers';
import {refusalText} from '@/core/request/failureText';
import {showToast} from '@/core/toast';
import {useOneTask} from '@/ui/useOneTask';

interface Reason {
  tag: RatingTag | null;
  text: string;
}

/** Read as a sheet opens: of the many rows that could open one, hardly any does. */
const reasonDrafts = createDrafts(
  'form.feedback',
  recordOf<Reason>({
    tag: orElse(oneOf('INCOMPLETE', 'FAKE', 'UNHELPFUL', 'OTHER'), null),
    text: orElse(aText, ''),
  }),
);

const EMPTY_SHEET = {isOpen: false, type: 'DISLIKE' as MessageRating, tag: null, text: ''};

/** Sends a rating and shows it. Gives nothing where there is nobody or nothing to rate. */
export type SendRating = (
  type: MessageRating,
  tag: RatingTag,
  description?: string,
) => Promise<ClientResult | undefined>;

/** Whether it was accepted. Says why it was not. */
async function rate(send: SendRating, ...rating: Parameters<SendRating>): Promise<boolean> {
  const result = await send(...rating);
  if (result && !result.success) showToast(refusalText(result.error, '提交失败'), 'error');
  return result?.success === true;
}

export const rateAsLiked = (send: SendRating) => rate(send, 'LIKE', 'OTHER');

/** A like at once, a dislike through a sheet that asks for the reason. `rated` names what is rated. */
export function useRating(send: SendRating, rated: string, {startsOpen = false} = {}) {
  const openSheet = (type: MessageRating) => ({
    ...EMPTY_SHEET,
    ...reasonDrafts.read(rated),
    isOpen: true,
    type,
  });
  const [sheet, setSheet] = useState<Reason & {isOpen: boolean; type: MessageRating}>(() =>
    startsOpen ? openSheet('DISLIKE') : EMPTY_SHEET,
  );
  const {isBusy, run} = useOneTask(sheet.isOpen);

  function change(changes: Partial<Reason>) {
    const {tag, text} = {...sheet, ...changes};
    reasonDrafts.write(rated, {tag, text});
    setSheet({...sheet, tag, text});
  }

  function end() {
    reasonDrafts.write(rated, undefined);
    setSheet(EMPTY_SHEET);
  }

  return {
    sheet,
    isBusy,
    setTag: (tag: RatingTag) => change({tag}),
    setText: (text: string) => change({text}),
    handleSubmitLikeFeedback: () => rateAsLiked(send),
    handleOpenFeedbackModal: (type: MessageRating) => setSheet(openSheet(type)),
    handleCloseFeedbackModal: () => setSheet(EMPTY_SHEET),
    cancelFeedback: end,
    handleSubmitFeedback: () =>
      run(async isStillOpen => {
        const {type, tag, text} = sheet;
        if (!tag || !(await rate(send, type, tag, text))) return;
        if (isStillOpen()) end();
        // The sheet may show another reason by now, which has not been sent.
        else if (reasonDrafts.read(rated)?.text === text) reasonDrafts.write(rated, undefined);
      }),
  };
}
