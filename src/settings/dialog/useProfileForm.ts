import {updateUserInfo} from '@/api/userInfo';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {thrownRefusalText} from '@/core/request/failureText';
import {useAuthContext} from '@/core/session/AuthProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useOneTask} from '@/ui/useOneTask';
import {dialogAvatarProblem} from '../avatarFile';
import {NICKNAME_FORM, pickAvatar, saveAvatar} from '../changeProfile';
import {refuse, useSteps} from '../steps';

const AVATAR_MISHAP: [string, string] = ['头像更新失败:', '头像更新失败，请稍后重试'];

/** The dialog's picture and name. A picture is stored at once, the name with "保存", which closes the dialog. */
export function useProfileForm(isInView: boolean, onClose: () => void) {
  const userId = useAuthContext(auth => auth.authData?.userId);
  const user = useNavigationContext(workspace => workspace.userInfo);
  const refreshUserInfo = useNavigationContext(workspace => workspace.refreshUserInfo);
  const upload = useSteps();
  const saving = useOneTask(isInView);
  const isBusy = upload.isBusy || saving.isBusy;

  const storedName = user?.nickname ?? '';
  const {fields, change, end} = useFormDraft(NICKNAME_FORM, {nickname: storedName});
  const {nickname} = fields;
  // Without the record nobody knows whether the name is another.
  const canSave = !isBusy && !!user && nickname !== storedName;

  async function changeAvatar() {
    const image = await pickAvatar(dialogAvatarProblem);
    if (!image) return;
    if (!userId) return void refuse('未登录，无法更新头像');
    const run = () => saveAvatar(userId, image, () => refreshUserInfo(true), AVATAR_MISHAP);
    await upload.take({run, mishap: AVATAR_MISHAP});
  }

  async function store(isStillInView: () => boolean) {
    try {
      await updateUserInfo({user_id: userId ?? '', nickname});
      await refreshUserInfo();
    } catch (failure) {
      return void refuse(thrownRefusalText(failure, '保存失败, 请稍后重试'), '保存失败:', failure);
    }
    end({nickname});
    if (isStillInView()) onClose();
  }

  return {
    user,
    nickname,
    setNickname: (typed: string) => change({nickname: typed}),
    isUploading: upload.isBusy,
    changeAvatar,
    canSave,
    save: () => canSave && saving.run(store),
    /** A name that was left unsaved would look like the user's own the next time. */
    close() {
      end();
      onClose();
    },
  };
}

export type ProfileForm = ReturnType<typeof useProfileForm>;
