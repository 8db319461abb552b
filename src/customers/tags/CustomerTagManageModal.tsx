import {ContentDialog} from '@/ui/layers/ContentDialog';
import {CustomerPageShell} from '../CustomerPageShell';
import {CustomerTagManagement} from './CustomerTagManagement';

interface CustomerTagManageModalProps {
  /** A page always shows. */
  visible?: boolean;
  onClose: () => void;
  isPage?: boolean;
}

const TITLE = '管理标签';

/** The management of tags in its frame: a dialog, or a page of its own. */
export function CustomerTagManageModal({
  visible = false,
  onClose,
  isPage = false,
}: CustomerTagManageModalProps) {
  const content = <CustomerTagManagement isPage={isPage} />;
  return isPage ? (
    <CustomerPageShell title={TITLE} background="BG_1" onBack={onClose}>
      {content}
    </CustomerPageShell>
  ) : (
    <ContentDialog
      visible={visible}
      onClose={onClose}
      title={TITLE}
      width={520}
      maxHeight="90%"
      contentPadding={16}
    >
      {content}
    </ContentDialog>
  );
}
