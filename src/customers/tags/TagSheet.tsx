import {useState, type ReactNode} from 'react';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {useIsCompact} from '@/ui/useIsCompact';
import type {ProspectTag} from '@/state/customers/types';
import {NewTagDialog} from './NewTagDialog';
import type {OneTask} from './useOneTask';

interface TagSheetProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** A new tag goes behind these. */
  tags: readonly ProspectTag[];
  task: OneTask;
  isForbidden?: boolean;
  onCreated: (tagId: number) => void;
  children: (openNewTag: () => void) => ReactNode;
}

/** Where tags are ticked, with the dialog for a new one above it. */
export function TagSheet({visible, onClose, title, children, onCreated, ...newTag}: TagSheetProps) {
  const isCompact = useIsCompact();
  const [isCreating, setIsCreating] = useState(false);
  if (!visible && isCreating) setIsCreating(false);

  return (
    <>
      <GeneralModal
        visible={visible}
        onClose={onClose}
        title={title}
        singleButton
        showButton={false}
        fromBottom={isCompact}
        width={520}
        maxHeight="90%"
        contentPadding={16}
        disableContentTouchDismiss
        formContent={children(() => setIsCreating(true))}
      />
      <NewTagDialog
        {...newTag}
        visible={visible && isCreating}
        onClose={() => setIsCreating(false)}
        onCreated={({id}) => onCreated(id)}
      />
    </>
  );
}
