import {PixelRatio, type HostInstance} from 'react-native';
import {captureRef} from 'react-native-view-shot';
import {captureScale} from './captureScale';

/** Draws the whole view, also where it lies outside the screen, into a temporary PNG file. Gives its address. */
export async function captureView(view: HostInstance): Promise<string> {
  const {width, height} = await sizeOf(view);
  const scale = captureScale(width, height, PixelRatio.get());
  const size = scale < PixelRatio.get() ? {width: width * scale, height: height * scale} : {};
  return captureRef(view, {format: 'png', quality: 1, result: 'tmpfile', ...size});
}

const sizeOf = (view: HostInstance) =>
  new Promise<{width: number; height: number}>(resolve =>
    view.measure((_x, _y, width, height) => resolve({width, height})),
  );
