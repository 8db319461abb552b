import type {MediaPermission, PickedImage} from './pickImage';

/** A browser asks by itself, with its file chooser. */
export async function getMediaPermission(): Promise<MediaPermission> {
  return {status: 'granted', canAskAgain: true};
}

export const requestMediaPermission = getMediaPermission;

/** There is neither a crop step nor a limit here. */
export function pickFromLibrary({allowsMultipleSelection = false}: {allowsMultipleSelection?: boolean}) {
  const chooser = imageChooser();
  chooser.multiple = allowsMultipleSelection;
  return filesOf(chooser);
}

/** Opens the camera of a phone; elsewhere the file chooser. */
export function takePhoto(): Promise<PickedImage[]> {
  const chooser = imageChooser();
  chooser.capture = 'environment';
  return filesOf(chooser);
}

/** A page that is gone has no picker either. */
export const takePendingImages = async (): Promise<PickedImage[]> => [];

function imageChooser() {
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.accept = 'image/*';
  return chooser;
}

/** All that was chosen: `accept` is a suggestion to the user, so the caller still looks at each file's type. */
async function filesOf(chooser: HTMLInputElement): Promise<PickedImage[]> {
  await new Promise(resolve => {
    chooser.addEventListener('change', resolve);
    chooser.addEventListener('cancel', resolve);
    chooser.click();
  });
  return [...(chooser.files ?? [])].map(file => ({
    uri: URL.createObjectURL(file),
    fileName: file.name,
    type: file.type || null,
    fileSize: file.size,
    file,
  }));
}
