import {useLayoutEffect, useRef, useState} from 'react';
import {DeletionDialog} from './DeletionDialog';
import type {GeneralModalProps} from './GeneralModal';

interface DeletionQuestionProps<Subject> extends Omit<GeneralModalProps, 'visible' | 'onConfirm'> {
  /** What may go; undefined while the dialog is closed. */
  subject: Subject | undefined;
  /** False leaves the question open for another try. */
  onDelete: (subject: Subject) => Promise<unknown>;
}

/**
 * Asks before a row is deleted. Closed meanwhile and opened for another row, it stays open when the first one is gone.
 */
export function DeletionQuestion<Subject>({
  subject,
  onDelete,
  onClose,
  ...dialog
}: DeletionQuestionProps<Subject>) {
  const asked = useRef(subject);
  useLayoutEffect(() => {
    asked.current = subject;
  }, [subject]);
  const [deleting, setDeleting] = useState<Subject>();

  async function confirm() {
    if (subject === undefined) return;
    setDeleting(subject);
    const isDone = await onDelete(subject);
    setDeleting(now => (now === subject ? undefined : now));
    if (isDone !== false && asked.current === subject) onClose();
  }

  return (
    <DeletionDialog
      {...dialog}
      visible={subject !== undefined}
      onClose={onClose}
      confirmDisabled={subject !== undefined && subject === deleting}
      onConfirm={confirm}
    />
  );
}
