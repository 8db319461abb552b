import {useCallback} from 'react';
import {AUTH_CONFIG} from '@/core/constants';
import {endFormDrafts} from '@/core/drafts/useFormDraft';
import {useAuthContext} from '@/core/session/AuthProvider';
import {rememberWantedPath} from '@/core/session/wantedPath';
import {showToast} from '@/core/toast';
import {forgetPlaces} from '@/navigation/place/places';
import {dropUnfinishedUploads} from '@/state/chat/imageUploads';
import {newChatPlaceholder} from '@/state/workspace/chats/conversations';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {leaveEmbeddedPages} from './leaveEmbeddedPages';

/**
 * The app's one sign-out; tells whether it went through. Both roots follow the session,
 * and so show the sign-in screen once it is gone.
 */
export function useSignOut(): () => Promise<boolean> {
  const clearSession = useAuthContext(auth => auth.clearAuthData);
  const clearAvatar = useNavigationContext(workspace => workspace.clearAvatarBlobUrl);
  const selectChat = useNavigationContext(workspace => workspace.onConversationSelect);

  return useCallback(async () => {
    void leaveEmbeddedPages();
    rememberWantedPath(AUTH_CONFIG.redirectAfterLogin);
    try {
      await clearSession();
    } catch (failure) {
      console.error('Logout error:', failure);
      showToast('退出登录失败', 'error');
      return false;
    }
    endFormDrafts();
    forgetPlaces();
    dropUnfinishedUploads();
    clearAvatar();
    selectChat(newChatPlaceholder());
    return true;
  }, [clearSession, clearAvatar, selectChat]);
}
