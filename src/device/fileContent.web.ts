/** The content of a picked file, which a browser keeps under a "blob:" or "data:" address. */
export async function readFileContent(uri: string): Promise<Blob> {
  return (await fetch(uri)).blob();
}
