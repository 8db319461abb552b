import {rateFile} from '@/api/files';
import {useRating, type SendRating} from '@/messages/actions/useRating';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';

/** The user's rating of a file, and how to give it. */
export function useFileFeedback(file: FileItem | null) {
  const changeFile = useNavigationContext(workspace => workspace.changeFile);

  const send: SendRating = async (type, tag, description) => {
    if (!file?.id) return undefined;
    // Shows at once, and goes again when it is refused.
    changeFile(file.id, {feedback_type: type});
    const result = await rateFile({
      file_id: Number(file.id),
      type,
      tag,
      ...(description !== undefined && {description}),
    });
    if (!result.success) changeFile(file.id, {feedback_type: file.feedback_type});
    return result;
  };

  return {...useRating(send, `file.${file?.id}`), rating: file?.feedback_type};
}
