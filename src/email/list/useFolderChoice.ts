import type {EmailFolder} from '@/api/email';
import {useEmailContext} from '@/state/email/EmailProvider';

/** The selected mailbox's folders. Choosing the open one again reads it anew. */
export function useFolderChoice() {
  const folders = useEmailContext(email => email.emailFolders);
  const chosenName = useEmailContext(email => email.selectedEmailFolder?.name);
  const selectFolder = useEmailContext(email => email.setSelectedEmailFolder);
  const fetchEmailList = useEmailContext(email => email.fetchEmailList);
  function choose(folder: EmailFolder) {
    if (folder.name === chosenName) void fetchEmailList(0, {refresh: false});
    else selectFolder(folder);
  }
  return {folders, chosenName, choose};
}
