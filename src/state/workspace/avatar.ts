import {arrayBufferToBase64} from '@/core/base64';
import {isWebAndDesktop} from '@/core/platform';
import {palette} from '@/ui/tokens';

export const MAX_AVATAR_BYTES = 5 * 1024 * 1024;

const NAME_COLORS = [
  '#FF6B7A',
  '#FFB366',
  '#FFD93D',
  '#6BCF7F',
  '#4DABF7',
  '#9775FA',
  '#F06292',
  '#4ECDC4',
  '#FFB74D',
  '#AED581',
  '#42A5F5',
  '#BA68C8',
  '#F48FB1',
  '#81C784',
  '#DCE775',
  '#9575CD',
  '#FFAB91',
  '#7986CB',
  '#F8BBD9',
  '#A5D6A7',
] as const;

/** The colour behind the initial that stands for a missing picture. */
export function getAvatarBackgroundColor(name: string): string {
  if (!name || name.startsWith('新')) return palette.brand_1;
  return NAME_COLORS[name.charCodeAt(0) % NAME_COLORS.length] ?? NAME_COLORS[0];
}

function imageType(path: string): string {
  const ending = /\.(png|webp|gif)$/i.exec(path)?.[1];
  return `image/${ending ? ending.toLowerCase() : 'jpeg'}`;
}

/** An address that an image view can show the bytes by. */
export function toImageAddress(path: string, bytes: ArrayBuffer): string {
  if (isWebAndDesktop()) return URL.createObjectURL(new Blob([bytes], {type: imageType(path)}));
  return `data:${imageType(path)};base64,${arrayBufferToBase64(bytes)}`;
}

export function releaseImageAddress(address: string | null): void {
  if (address?.startsWith('blob:')) URL.revokeObjectURL(address);
}
