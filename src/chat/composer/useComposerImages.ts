import {useCallback} from 'react';
import {uploadFile} from '@/core/request/objectStorage';
import {useToast} from '@/core/toast';
import type {PickedImage} from '@/device/media/pickImage';
import {
  changeComposerDraft,
  changeComposerImage,
  composerDraftOf,
  storedImage,
  type ComposerImage,
} from '@/state/chat/composerDrafts';
import type {ChatId} from '@/state/chat/types';
import {captureImage, pickImage} from '@/ui/pictures/imagePicker';
import {
  inferChatImageExtension,
  isAllowedChatImageAsset,
  MAX_CHAT_IMAGE_BYTES,
  MAX_CHAT_IMAGES,
  normalizeChatImageMimeType,
} from './chatImages';

const BUCKET = 'chat-image';
export const UPLOAD_FAILED_TEXT = '网络异常，图片上传失败，请重试。';
const UPLOADING_TEXT = '图片上传中，请稍候';
export const TOO_MANY_IMAGES_TEXT = `最多只能选择${MAX_CHAT_IMAGES}张图片`;

/** Gives whether the image is stored now. */
async function upload({key, mime_type, asset}: ComposerImage, logLine: string): Promise<boolean> {
  if (!asset) return true;
  const {success, error} = await uploadFile({
    bucket: BUCKET,
    path: key.slice(BUCKET.length + 1),
    file: asset.file ?? {uri: asset.uri},
    contentType: mime_type,
    options: {cacheControl: '3600', upsert: true},
  });
  if (!success) console.log(logLine, error || '图片上传失败');
  return success;
}

/** The images of the next question: picked, uploaded at once, and sent by their keys. */
export function useComposerImages(userId: string | undefined, chatId: ChatId) {
  const {showError} = useToast();

  const uploadAll = useCallback(
    async (entries: ComposerImage[], logLine: string) => {
      await Promise.all(
        entries.map(async entry => {
          const isStored = await upload(entry, logLine).catch(() => false);
          changeComposerImage(
            entry.localUri,
            isStored ? {uploadStatus: 'success', uri: storedImage(entry).uri} : {uploadStatus: 'failed'},
          );
          if (!isStored) showError(UPLOAD_FAILED_TEXT);
        }),
      );
    },
    [showError],
  );

  const isAccepted = useCallback(
    (asset: PickedImage) => {
      if (!isAllowedChatImageAsset(asset)) {
        showError('请选择图片文件（JPG、PNG、WebP）');
        return false;
      }
      if ((asset.fileSize ?? 0) > MAX_CHAT_IMAGE_BYTES) {
        showError('图片大小不能超过 5MB');
        return false;
      }
      return true;
    },
    [showError],
  );

  const handleSelectImage = useCallback(
    async (source: 'gallery' | 'camera') => {
      const heldCount = () => composerDraftOf(chatId).images.length;
      const tellFull = () => showError(TOO_MANY_IMAGES_TEXT);
      try {
        const free = MAX_CHAT_IMAGES - heldCount();
        if (source === 'gallery' && free <= 0) return tellFull();
        const picked =
          source === 'gallery' ? await pickImage({multiple: true, maxImages: free}) : await captureImage();
        if (picked.canceled) return;

        const accepted = picked.assets.filter(isAccepted);
        if (accepted.length === 0) return;
        if (heldCount() + accepted.length > MAX_CHAT_IMAGES) return tellFull();

        const pickedAt = Date.now();
        const entries = accepted.map((asset, position): ComposerImage => {
          const random = Math.random().toString(36).slice(2, 8);
          const name = `chat-image-${pickedAt}-${position}-${random}.${inferChatImageExtension(asset)}`;
          return {
            localUri: asset.uri,
            uri: asset.uri,
            mime_type: normalizeChatImageMimeType(asset),
            key: `${BUCKET}/${userId}/${chatId}/${name}`,
            asset,
            uploadStatus: 'uploading',
          };
        });
        changeComposerDraft(chatId, ({images}) => ({images: [...images, ...entries]}));
        await uploadAll(entries, 'Upload error for image:');
      } catch (error) {
        console.error('handleSelectImage error:', error);
        showError('选择图片失败');
      }
    },
    [chatId, isAccepted, showError, uploadAll, userId],
  );

  const retryImageUpload = useCallback(
    async (localUri: string) => {
      const {images} = composerDraftOf(chatId);
      const image = images.find(held => held.localUri === localUri);
      if (!image) return;
      if (images.some(held => held.uploadStatus === 'uploading')) {
        showError(UPLOADING_TEXT);
        return;
      }
      changeComposerImage(localUri, {uploadStatus: 'uploading'});
      await uploadAll([image], 'Retry upload error for image:');
    },
    [chatId, showError, uploadAll],
  );

  const removeImage = useCallback(
    (position: number) =>
      changeComposerDraft(chatId, ({images}) => ({images: images.filter((_, index) => index !== position)})),
    [chatId],
  );

  return {handleSelectImage, retryImageUpload, removeImage};
}
