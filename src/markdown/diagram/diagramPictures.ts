import {useSyncExternalStore} from 'react';

/** A diagram as it was drawn on the screen. */
export interface DiagramPicture {
  /** A data address. */
  uri: string;
  width: number;
  height: number;
}

const MOST_PICTURES = 20;
const watchers = new Set<() => void>();
const pictures = new Map<string, DiagramPicture>();

/** Keeps a drawn diagram for pictures of the chat; the oldest makes room. */
export function rememberDiagramPicture(source: string, picture: DiagramPicture): void {
  pictures.delete(source);
  pictures.set(source, picture);
  if (pictures.size > MOST_PICTURES) pictures.delete(pictures.keys().next().value!);
  for (const look of watchers) look();
}

function watchPictures(look: () => void) {
  watchers.add(look);
  return () => watchers.delete(look);
}

export const useDiagramPicture = (source: string): DiagramPicture | undefined =>
  useSyncExternalStore(watchPictures, () => pictures.get(source));
