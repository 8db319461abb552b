import type {PickedImage} from '@/device/media/pickImage';

export const MAX_CHAT_IMAGES = 3;
export const MAX_CHAT_IMAGE_BYTES = 5_242_880;

const ALLOWED_TYPES = new Set(['image/jpeg', 'image/png', 'image/heif', 'image/webp', 'image/jpg']);
const ALLOWED_ENDING = /\.(jpg|jpeg|png|gif|webp|heif)$/i;

const EXTENSIONS: Readonly<Record<string, string>> = {
  'image/jpeg': 'jpg',
  'image/jpg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
  'image/gif': 'gif',
  'image/heif': 'heif',
};

type Asset = Pick<PickedImage, 'uri' | 'fileName' | 'type'>;

/** The name and the address are looked at one by one: a browser's address says nothing about the image. */
export function isAllowedChatImageAsset({uri, fileName, type}: Asset): boolean {
  if (ALLOWED_TYPES.has(type?.toLowerCase() ?? '')) return true;
  return ALLOWED_ENDING.test(fileName ?? '') || ALLOWED_ENDING.test(uri);
}

const extensionOf = (name: string) => /\.([a-z0-9]+)$/i.exec(name)?.[1]?.toLowerCase();

export function inferChatImageExtension({uri, fileName, type}: Asset): string {
  const path = uri.split('?')[0] ?? '';
  return extensionOf(fileName ?? '') ?? EXTENSIONS[type?.toLowerCase() ?? ''] ?? extensionOf(path) ?? 'jpg';
}

export function normalizeChatImageMimeType({type}: Pick<Asset, 'type'>): string {
  return type && type !== 'image' ? type : 'image/jpeg';
}
