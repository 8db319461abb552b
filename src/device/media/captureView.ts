import {PixelRatio, type HostInstance} from 'react-native';
import {captureRef} from 'react-native-view-shot';
import {captureScale} from './captureScale';

/** Draws the whole view, also where it lies outside the screen, into a temporary PNG file. Gives its address. */
export const captureView = (view: HostInstance): Promise<string> =>
  captureRef(view, {format: 'png', quality: 1, result: 'tmpfile'});

/**
 * How much smaller a view of this size must be laid out to be captured. The system draws a view at the density
 * of the screen, whatever size is asked for afterwards, and a long chat would not fit into memory.
 */
export function shrinkForCapture(width: number, height: number): number {
  return captureScale(width, height, PixelRatio.get()) / PixelRatio.get();
}
