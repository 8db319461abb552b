import {saveDrafts, watchDrafts} from '@/core/drafts/keptDrafts';
import {onReconnect} from '@/core/request/onReconnect';
import {uploadFile} from '@/core/request/objectStorage';
import {showToast} from '@/core/toast';
import {inOneTab} from '@/device/browsing/otherTabs';
import {forgetPickedFiles, keepPickedFile} from '@/device/media/pickedFiles';
import {changeComposerImages, composerImages, storedImage} from './composerDrafts';
import type {ComposerImage} from './writing';

export const CHAT_IMAGE_BUCKET = 'chat-image';
export const UPLOAD_FAILED_TEXT = '网络异常，图片上传失败，请重试。';

/** The keys of the images that this tab is uploading, or waits to take over from another one. */
const inHand = new Set<string>();

/** The keys of those that have failed since the user last asked for them. What fails again by itself tells nothing new. */
const told = new Set<string>();

const isWaiting = ({uploadStatus}: ComposerImage) => uploadStatus === 'uploading';

const changeImage = (key: string, change: (image: ComposerImage) => ComposerImage | undefined) =>
  changeComposerImages(image => (image.key === key ? change(image) : image));

async function upload(key: string): Promise<void> {
  const image = composerImages().find(held => held.key === key);
  // Removed, or another tab has done it.
  if (!image || !isWaiting(image)) return;
  const uri = await keepPickedFile(key, image.localUri);
  if (!uri) return changeImage(key, () => undefined);
  if (uri !== image.localUri) changeImage(key, held => ({...held, uri, localUri: uri}));

  const {success, error} = await uploadFile({
    bucket: CHAT_IMAGE_BUCKET,
    path: key.slice(CHAT_IMAGE_BUCKET.length + 1),
    file: {uri},
    contentType: image.mime_type,
    options: {cacheControl: '3600', upsert: true},
  });
  const isRemoved = !composerImages().some(held => held.key === key);
  if (!success && !isRemoved) {
    console.log('Upload error for image:', error);
    changeImage(key, held => ({...held, uploadStatus: 'failed'}));
    if (!told.has(key)) showToast(UPLOAD_FAILED_TEXT, 'error');
    told.add(key);
    return;
  }
  changeImage(key, held => ({...held, uploadStatus: 'success', uri: storedImage(held).uri}));
  // The bytes are needed until the device knows that the server has them.
  await saveDrafts();
  await forgetPickedFiles(key);
}

function uploadWaiting(): void {
  for (const {key} of composerImages().filter(isWaiting)) {
    if (inHand.has(key)) continue;
    inHand.add(key);
    void inOneTab(key, () => upload(key)).finally(() => inHand.delete(key));
  }
}

export function retryUpload(key: string): void {
  told.delete(key);
  changeImage(key, image => ({...image, uploadStatus: 'uploading'}));
}

const retryFailed = (): void =>
  changeComposerImages(image =>
    image.uploadStatus === 'failed' ? {...image, uploadStatus: 'uploading'} : image,
  );

/**
 * Uploads the images of all drafts, whoever has put them there: a composer, another tab, an earlier run of the app.
 * What has failed begins again with the app, since a page that is left reports its uploads so, and with the network.
 */
export function followUploads(): () => void {
  retryFailed();
  uploadWaiting();
  const stops = [watchDrafts(uploadWaiting), onReconnect(retryFailed)];
  return () => stops.forEach(stop => stop());
}

/** The user signs out: what the server has not got yet is not kept for his return. */
export const dropUnfinishedUploads = (): void =>
  changeComposerImages(image => (image.uploadStatus === 'success' ? image : undefined));
