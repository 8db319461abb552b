import {dataUrlOf} from './dataUrl';

/** The content of a picked file, which a browser keeps under a "blob:" or "data:" address. */
export async function readFileContent(uri: string): Promise<Blob> {
  return (await fetch(uri)).blob();
}

export async function readFileAsBase64(uri: string): Promise<string> {
  const address = await dataUrlOf(await readFileContent(uri));
  return address.slice(address.indexOf(',') + 1);
}
