import type {HostInstance} from 'react-native';
import {captureScale} from './captureScale';

/** Draws the element into a PNG and gives a blob address for it. */
export async function captureView(view: HostInstance): Promise<string> {
  const element = view as unknown as HTMLElement;
  const {default: html2canvas} = await import('html2canvas-pro');
  const canvas = await html2canvas(element, {
    scale: captureScale(element.offsetWidth, element.offsetHeight, window.devicePixelRatio),
    // Pictures of other origins come out blank unless they are fetched with their server's consent.
    useCORS: true,
    backgroundColor: null,
    logging: false,
    onclone: (_page, copy) => {
      // Brackets are turned by an element's direction alone, which a bare text leaves to its lines.
      for (const text of copy.querySelectorAll<HTMLElement>('.plain-text')) text.dir = 'auto';
      // The copy that is drawn knows no heights from before, so nothing in it may rest out of sight.
      for (const part of copy.querySelectorAll<HTMLElement>('[style*="content-visibility"]')) {
        part.style.contentVisibility = 'visible';
      }
    },
  });
  const image = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/png'));
  if (!image) throw new Error('The view could not be drawn');
  return URL.createObjectURL(image);
}

/** The canvas takes its scale from the capture itself, so the view keeps its size. */
export const shrinkForCapture = (_width: number, _height: number): number => 1;
