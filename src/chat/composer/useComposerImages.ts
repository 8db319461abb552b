import {useCallback, useEffect, useEffectEvent} from 'react';
import {createDrafts} from '@/core/drafts/createDrafts';
import {aFlag} from '@/core/readers';
import {useToast} from '@/core/toast';
import {takePendingImages, type PickedImage} from '@/device/media/pickImage';
import {changeComposerDraft, composerDraftOf} from '@/state/chat/composerDrafts';
import type {ComposerImage} from '@/state/chat/writing';
import {CHAT_IMAGE_BUCKET, retryUpload} from '@/state/chat/imageUploads';
import type {ChatId} from '@/state/chat/types';
import {captureImage, pickImage} from '@/ui/pictures/imagePicker';
import {
  inferChatImageExtension,
  isAllowedChatImageAsset,
  MAX_CHAT_IMAGE_BYTES,
  MAX_CHAT_IMAGES,
  normalizeChatImageMimeType,
} from './chatImages';

const UPLOADING_TEXT = '图片上传中，请稍候';
export const TOO_MANY_IMAGES_TEXT = `最多只能选择${MAX_CHAT_IMAGES}张图片`;

/** By chat, while its user is in the camera or the photo library. Android may end the app behind them. */
export const picking = createDrafts('picking', aFlag);

/** The images of the next question. They are uploaded from their draft, and sent by their keys. */
export function useComposerImages(userId: string | undefined, chatId: ChatId) {
  const {showError} = useToast();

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
    async (source: 'gallery' | 'camera' | 'lastRun') => {
      const heldCount = () => composerDraftOf(chatId).images.length;
      const tellFull = () => showError(TOO_MANY_IMAGES_TEXT);
      const free = MAX_CHAT_IMAGES - heldCount();
      const pick = {
        gallery: () => pickImage({multiple: true, maxImages: free}),
        camera: captureImage,
        lastRun: async () => ({canceled: false as const, assets: await takePendingImages()}),
      };
      if (source === 'gallery' && free <= 0) return tellFull();
      picking.write(chatId, true);
      try {
        const picked = await pick[source]();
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
            key: `${CHAT_IMAGE_BUCKET}/${userId}/${chatId}/${name}`,
            uploadStatus: 'uploading',
          };
        });
        changeComposerDraft(chatId, ({images}) => ({images: [...images, ...entries]}));
      } catch (error) {
        console.error('handleSelectImage error:', error);
        showError('选择图片失败');
      } finally {
        picking.write(chatId, undefined);
      }
    },
    [chatId, isAccepted, showError, userId],
  );
  const goOnPicking = useEffectEvent(() => handleSelectImage('lastRun'));
  useEffect(() => {
    if (picking.read(chatId)) void goOnPicking();
  }, [chatId]);

  const retryImageUpload = useCallback(
    (key: string) => {
      const isUploading = composerDraftOf(chatId).images.some(image => image.uploadStatus === 'uploading');
      if (isUploading) showError(UPLOADING_TEXT);
      else retryUpload(key);
    },
    [chatId, showError],
  );

  const removeImage = useCallback(
    (position: number) =>
      changeComposerDraft(chatId, ({images}) => ({images: images.filter((_, index) => index !== position)})),
    [chatId],
  );

  return {handleSelectImage, retryImageUpload, removeImage};
}
