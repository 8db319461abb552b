import {saveAs} from './media/files.web';

export const CAN_INSTALL: boolean = true;

/** A page installs nothing: it saves the package, which the user opens from the browser's downloads. */
export async function openInstaller(localAddress: string, name: string): Promise<void> {
  saveAs(await (await fetch(localAddress)).blob(), name);
  URL.revokeObjectURL(localAddress);
}
