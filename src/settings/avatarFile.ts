import {validateFileType} from '@/core/request/objectStorage';
import type {PickedImage} from '@/device/media/pickImage';
import {MAX_AVATAR_BYTES} from '@/state/workspace/avatar';

export const NO_PICTURE_TEXT = '请选择图片文件（JPG、PNG、GIF、WebP）';

const TYPES = ['image/jpeg', 'image/png', 'image/gif', 'image/webp'];

function problemOf(isAccepted: boolean, fileSize: number | null): string | undefined {
  if (!isAccepted) return NO_PICTURE_TEXT;
  if (fileSize && fileSize > MAX_AVATAR_BYTES) return '图片大小不能超过 5MB';
  return undefined;
}

/** Why a picture from the phone's library cannot be the avatar, or nothing. */
export function avatarProblem({type, fileName, uri, fileSize}: PickedImage): string | undefined {
  // Some pickers tell no MIME type; then the ending of the name or address has to do.
  const isAccepted =
    [...TYPES, 'image/jpg'].includes(type ?? '') || /\.(jpe?g|png|gif|webp)$/i.test((fileName ?? '') + uri);
  return problemOf(isAccepted, fileSize);
}

/** The same for a file from a computer's chooser, which always tells the type of a picture. */
export const dialogAvatarProblem = ({type, fileSize}: PickedImage): string | undefined =>
  problemOf(validateFileType({type: type ?? ''}, TYPES), fileSize);
