import {useCallback, useState} from 'react';
import type {MessageRating, RatingTag} from '@/api/messages';
import type {ClientResult} from '@/api/results';
import {showToast} from '@/core/toast';

const FAILED = '提交失败';

const EMPTY_SHEET = {
  isOpen: false,
  type: 'DISLIKE' as MessageRating,
  tag: null as RatingTag | null,
  text: '',
};

/** Sends a rating and shows it. Gives nothing where there is nobody or nothing to rate. */
export type SendRating = (
  type: MessageRating,
  tag: RatingTag,
  description?: string,
) => Promise<ClientResult | undefined>;

/** A like at once, a dislike through a sheet that asks for the reason. */
export function useRating(send: SendRating) {
  const [sheet, setSheet] = useState(EMPTY_SHEET);
  const [isBusy, setIsBusy] = useState(false);

  async function rate(...rating: Parameters<SendRating>) {
    setIsBusy(true);
    const result = await send(...rating);
    setIsBusy(false);
    return result;
  }

  const handleCloseFeedbackModal = useCallback(() => setSheet(EMPTY_SHEET), []);

  return {
    sheet,
    isBusy,
    setTag: (tag: RatingTag) => setSheet(old => ({...old, tag})),
    setText: (text: string) => setSheet(old => ({...old, text})),
    handleSubmitLikeFeedback: () => void rate('LIKE', 'OTHER'),
    handleOpenFeedbackModal: (type: MessageRating) => setSheet({...EMPTY_SHEET, isOpen: true, type}),
    handleCloseFeedbackModal,
    async handleSubmitFeedback() {
      if (!sheet.tag || isBusy) return;
      const result = await rate(sheet.type, sheet.tag, sheet.text);
      if (result?.success) handleCloseFeedbackModal();
      // Without an answer there is only the network's own wording.
      else if (result) showToast((!result.noAnswer && result.error) || FAILED, 'error');
    },
  };
}
