/** A diagram as it was drawn on the screen. */
export interface DiagramPicture {
  /** A data address. */
  uri: string;
  width: number;
  height: number;
}

const MOST_PICTURES = 20;
const pictures = new Map<string, DiagramPicture>();

/** Keeps a drawn diagram for pictures of the chat; the oldest makes room. */
export function rememberDiagramPicture(source: string, picture: DiagramPicture): void {
  pictures.delete(source);
  pictures.set(source, picture);
  if (pictures.size > MOST_PICTURES) pictures.delete(pictures.keys().next().value!);
}

export const findDiagramPicture = (source: string): DiagramPicture | undefined => pictures.get(source);
