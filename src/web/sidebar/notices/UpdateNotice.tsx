import {useShellUpdate} from '@/core/desktopUpdate/DesktopUpdateProvider';
import {DesktopUpdateToast} from './DesktopUpdateToast';

export function UpdateNotice() {
  const update = useShellUpdate();
  if (!update?.shouldShowToast) return null;
  return (
    <DesktopUpdateToast
      {...update}
      onRetry={update.startUpdate}
      onOpenDownloadUrl={update.openDownloadUrl}
      onClose={update.dismiss}
    />
  );
}
