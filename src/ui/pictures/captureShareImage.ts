import type {RefObject} from 'react';
import type {HostInstance} from 'react-native';
import {captureView} from '@/device/media/captureView';

/** The native id of the view that holds the messages to be drawn. */
export const SHARE_IMAGE_CAPTURE_DOM_ID = 'qm-share-image-capture-host';

/** Far outside the screen, the view is laid out and drawn without being seen. */
export const WEB_CAPTURE_OFFSCREEN_LEFT_PX = -20000;

export async function captureShareImageStack(holder: RefObject<HostInstance | null>): Promise<string> {
  if (!holder.current) throw new Error('Missing capture view ref');
  return captureView(holder.current);
}
