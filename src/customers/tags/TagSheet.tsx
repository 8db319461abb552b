import {useState, type ReactNode} from 'react';
import {useIsCompact} from '@/ui/useIsCompact';
import type {ProspectTag} from '@/state/customers/types';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import type {OneTask} from '@/ui/useOneTask';
import {NewTagDialog} from './NewTagDialog';

interface TagSheetProps {
  visible: boolean;
  onClose: () => void;
  title: string;
  /** A new tag goes behind these. */
  tags: readonly ProspectTag[];
  task: OneTask;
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
      <ContentDialog
        visible={visible}
        onClose={onClose}
        title={title}
        fromBottom={isCompact}
        width={520}
        maxHeight="90%"
        contentPadding={16}
      >
        {children(() => setIsCreating(true))}
      </ContentDialog>
      <NewTagDialog
        {...newTag}
        visible={visible && isCreating}
        onClose={() => setIsCreating(false)}
        onCreated={({id}) => onCreated(id)}
      />
    </>
  );
}
