import type {PickedImage} from '@/device/pickImage';
import {MAX_AVATAR_BYTES} from '@/state/workspace/avatar';

const TYPES = new Set(['image/jpeg', 'image/png', 'image/gif', 'image/webp', 'image/jpg']);

/** Why a picked picture cannot be the avatar, or nothing. */
export function avatarProblem({type, fileName, uri, fileSize}: PickedImage): string | undefined {
  // Some pickers tell no MIME type; then the ending of the name or address has to do.
  const isAccepted =
    (type !== null && TYPES.has(type)) || /\.(jpe?g|png|gif|webp)$/i.test((fileName ?? '') + uri);
  if (!isAccepted) return '请选择图片文件（JPG、PNG、GIF、WebP）';
  if (fileSize && fileSize > MAX_AVATAR_BYTES) return '图片大小不能超过 5MB';
  return undefined;
}
