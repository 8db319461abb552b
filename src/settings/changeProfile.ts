import {updateUserInfo} from '@/api/userInfo';
import {thrownRefusalText} from '@/core/request/failureText';
import {generateUniquePath, uploadFile} from '@/core/request/objectStorage';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {showToast} from '@/core/toast';
import type {PickedImage} from '@/device/media/pickImage';
import {measurePicture} from '@/device/views/Picture';
import {pickImage} from '@/ui/pictures/imagePicker';
import {avatarProblem, NO_PICTURE_TEXT} from './avatarFile';
import {refuse} from './steps';

/** The draft of the name, in either width. */
export const NICKNAME_FORM = 'nickname';

function requireUser(userId: string | undefined): string {
  if (!userId) throw new Error('用户未登录');
  return userId;
}

/** A name and a type may promise a picture that nobody could see. */
const drawingProblem = ({uri}: PickedImage): Promise<string | undefined> =>
  measurePicture(uri).then(
    () => undefined,
    () => NO_PICTURE_TEXT,
  );

/** Lets the user pick a picture; tells why one does not serve. */
export async function pickAvatar(problemOf = avatarProblem): Promise<PickedImage | undefined> {
  try {
    const picked = await pickImage();
    const image = picked.canceled ? undefined : picked.assets[0];
    if (!image) return undefined;
    const problem = problemOf(image) ?? (await drawingProblem(image));
    if (!problem) return image;
    showToast(problem, 'error');
  } catch (failure) {
    console.error('Image picker error:', failure);
    showToast('选择图片失败，请稍后重试', 'error');
  }
  return undefined;
}

/** Stores the picture and points the user's record to it. */
export async function saveAvatar(
  userId: string | undefined,
  image: PickedImage,
  refresh: () => Promise<unknown>,
  [logLine, failedText] = ['Avatar upload/update error:', '头像上传失败，请稍后重试'],
): Promise<boolean> {
  try {
    const user = requireUser(userId);
    const path = generateUniquePath(image.fileName ?? 'avatar.jpg', user);
    const upload = await uploadFile({
      bucket: 'avatars',
      path,
      // The bare kind "image", which some pickers give, is no content type.
      file: image.file ?? {uri: image.uri, type: image.type?.includes('/') ? image.type : undefined},
      options: {cacheControl: '3600', upsert: true},
    });
    if (!upload.success) throw new Error(upload.error || '头像上传失败');
    // An upload takes its time. The rest would go out in the name of whoever has signed in meanwhile.
    if ((await getGlobalAuthTokenStorage().getUserId()) !== user) return false;
    await updateUserInfo({user_id: user, avatar: path});
    await refresh();
    showToast('头像更新成功', 'success');
    return true;
  } catch (failure) {
    return refuse(thrownRefusalText(failure, failedText), logLine, failure);
  }
}

/** Tells whether the backend took the name. */
export async function saveNickname(
  userId: string | undefined,
  nickname: string,
  refresh: () => Promise<unknown>,
): Promise<boolean> {
  try {
    await updateUserInfo({user_id: requireUser(userId), nickname});
    await refresh();
    showToast('保存成功', 'success');
    return true;
  } catch (failure) {
    console.error('保存失败:', failure);
    showToast(thrownRefusalText(failure, '保存失败，请稍后重试'), 'error');
    return false;
  }
}
