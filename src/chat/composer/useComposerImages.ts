import {useCallback, useRef, useState} from 'react';
import {objectAddress} from '@/core/request/objectPath';
import {uploadFile} from '@/core/request/objectStorage';
import {useToast} from '@/core/toast';
import type {PickedImage} from '@/device/media/pickImage';
import {captureImage, pickImage} from '@/ui/pictures/imagePicker';
import type {ChatFile, ChatId} from '@/state/chat/types';
import {
  inferChatImageExtension,
  isAllowedChatImageAsset,
  MAX_CHAT_IMAGE_BYTES,
  MAX_CHAT_IMAGES,
  normalizeChatImageMimeType,
} from './chatImages';

const BUCKET = 'chat-image';
const UPLOAD_FAILED_TEXT = '网络异常，图片上传失败，请重试。';
export const UPLOADING_TEXT = '图片上传中，请稍候';

export type ComposerImage = ChatFile & {
  /** The picked file's address; names the entry as long as it is here. */
  localUri: string;
  /** What the thumbnail shows: the local address, and the public one once the image is stored. */
  uri: string;
  /** The picked file; absent for an image that came back with an unsent question. */
  asset?: PickedImage;
  uploadStatus: 'uploading' | 'success' | 'failed';
};

const publicAddress = (key: string) => objectAddress('public', key) ?? key;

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
  const [images, setImages] = useState<ComposerImage[]>([]);
  // What a pick or a retry finds when it comes to its end, not what it began with.
  const latest = useRef(images);

  const change = useCallback((update: (held: ComposerImage[]) => ComposerImage[]) => {
    latest.current = update(latest.current);
    setImages(latest.current);
  }, []);

  const uploadAll = useCallback(
    async (entries: ComposerImage[], logLine: string) => {
      const results = await Promise.all(
        entries.map(async entry => ({entry, isStored: await upload(entry, logLine).catch(() => false)})),
      );
      const isStored = new Map(results.map(result => [result.entry.localUri, result.isStored]));
      change(held =>
        held.map(image => {
          const stored = isStored.get(image.localUri);
          if (stored === undefined) return image;
          return stored
            ? {...image, uploadStatus: 'success', uri: publicAddress(image.key)}
            : {...image, uploadStatus: 'failed'};
        }),
      );
      results.filter(result => !result.isStored).forEach(() => showError(UPLOAD_FAILED_TEXT));
    },
    [change, showError],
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
      const tellFull = () => showError(`最多只能选择${MAX_CHAT_IMAGES}张图片`);
      try {
        const free = MAX_CHAT_IMAGES - latest.current.length;
        if (source === 'gallery' && free <= 0) return tellFull();
        const picked =
          source === 'gallery' ? await pickImage({multiple: true, maxImages: free}) : await captureImage();
        if (picked.canceled) return;

        const accepted = picked.assets.filter(isAccepted);
        if (accepted.length === 0) return;
        if (latest.current.length + accepted.length > MAX_CHAT_IMAGES) return tellFull();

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
        change(held => [...held, ...entries]);
        await uploadAll(entries, 'Upload error for image:');
      } catch (error) {
        console.error('handleSelectImage error:', error);
        showError('选择图片失败');
      }
    },
    [change, chatId, isAccepted, showError, uploadAll, userId],
  );

  const retryImageUpload = useCallback(
    async (localUri: string) => {
      const image = latest.current.find(held => held.localUri === localUri);
      if (!image) return;
      if (latest.current.some(held => held.uploadStatus === 'uploading')) {
        showError(UPLOADING_TEXT);
        return;
      }
      change(held =>
        held.map(entry => (entry.localUri === localUri ? {...entry, uploadStatus: 'uploading'} : entry)),
      );
      await uploadAll([image], 'Retry upload error for image:');
    },
    [change, showError, uploadAll],
  );

  const removeImage = useCallback(
    (position: number) => change(held => held.filter((_, index) => index !== position)),
    [change],
  );

  /** The question leaves with the stored images, and the composer is free for the next one. */
  const takeFiles = useCallback((): ChatFile[] => {
    const stored = latest.current.filter(image => image.uploadStatus === 'success');
    change(() => []);
    return stored.map(({key, mime_type}) => ({key, mime_type}));
  }, [change]);

  /** An unsent question brings its images back. */
  const putFilesBack = useCallback(
    (files: ChatFile[]) => {
      const returned = files.map(({key, mime_type}): ComposerImage => {
        const uri = publicAddress(key);
        return {key, mime_type, uri, localUri: uri, uploadStatus: 'success'};
      });
      change(held => [...returned, ...held].slice(0, MAX_CHAT_IMAGES));
    },
    [change],
  );

  const removeFiles = useCallback(
    (files: ChatFile[]) => {
      const keys = new Set(files.map(({key}) => key));
      change(held => held.filter(({key}) => !keys.has(key)));
    },
    [change],
  );

  return {images, handleSelectImage, retryImageUpload, removeImage, takeFiles, putFilesBack, removeFiles};
}
