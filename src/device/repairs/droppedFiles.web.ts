const hasFiles = ({dataTransfer}: DragEvent) => dataTransfer?.types.includes('Files') === true;

/** A file that is dropped beside a field for one would be opened in place of the app, and a desktop shell has no way back. */
export function refuseDroppedFiles(): void {
  const refuse = (event: DragEvent) => {
    if (!hasFiles(event) || (event.target as Element).closest?.('input[type=file]')) return;
    event.preventDefault();
    if (event.dataTransfer) event.dataTransfer.dropEffect = 'none';
  };
  window.addEventListener('dragover', refuse);
  window.addEventListener('drop', refuse);
}
