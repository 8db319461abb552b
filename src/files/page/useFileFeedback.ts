import {rateFile} from '@/api/files';
import {useRating, type SendRating} from '@/messages/actions/useRating';
import {useWorkspaceStore} from '@/state/workspace/NavigationContext';
import type {FileItem} from '@/state/workspace/types';

/** The user's rating of a file, and how to give it. */
export function useFileFeedback(file: FileItem | null) {
  const workspace = useWorkspaceStore();

  const send: SendRating = async (type, tag, description) => {
    if (!file?.id) return undefined;
    const {changeFile} = workspace.getState();
    const ratingNow = () => {
      const {selectedFile, files} = workspace.getState();
      return [selectedFile, ...files].find(one => one?.id === file.id)?.feedback_type;
    };
    // Shows at once, and goes again when it is refused, unless another one has been given by then.
    changeFile(file.id, {feedback_type: type});
    const result = await rateFile({
      file_id: Number(file.id),
      type,
      tag,
      ...(description !== undefined && {description}),
    });
    if (!result.success && ratingNow() === type) changeFile(file.id, {feedback_type: file.feedback_type});
    return result;
  };

  return {...useRating(send, `file.${file?.id}`), rating: file?.feedback_type};
}
