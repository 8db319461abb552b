import {useState} from 'react';
import {rateFile} from '@/api/files';
import type {MessageRating} from '@/api/messages';
import {useRating, type SendRating} from '@/messages/actions/useRating';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';

/** The user's rating of a file, and how to give it. */
export function useFileFeedback(file: FileItem | null) {
  const setFiles = useNavigationContext(workspace => workspace.setFiles);
  const [given, setGiven] = useState<{file: FileItem; type: MessageRating}>();

  const send: SendRating = async (type, tag, description) => {
    if (!file?.id) return undefined;
    const result = await rateFile({
      file_id: Number(file.id),
      type,
      tag,
      ...(description !== undefined && {description}),
    });
    if (!result.success) return result;
    setGiven({file, type});
    setFiles(files => files.map(other => (other.id === file.id ? {...other, feedback_type: type} : other)));
    return result;
  };

  // The selection keeps the record that was selected; the next one comes from the list and knows the rating.
  const rating = given && given.file === file ? given.type : file?.feedback_type;
  return {...useRating(send), rating};
}
