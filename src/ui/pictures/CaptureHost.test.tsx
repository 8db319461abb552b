import {fireEvent, render, screen} from '@testing-library/react-native';
import {createRef} from 'react';
import {PixelRatio, StyleSheet, Text, type HostInstance, type ViewProps} from 'react-native';
import {CaptureHost} from './CaptureHost';
import {captureShareImageStack, SHARE_IMAGE_CAPTURE_DOM_ID} from './captureShareImage';

/** The host's style once its content is known to be `height` high. */
async function layOut(height: number) {
  await render(
    <CaptureHost hostRef={createRef<HostInstance>()} width={800} backgroundColor="#fff">
      <Text>一</Text>
    </CaptureHost>,
  );
  const message = screen.getByText('一', {includeHiddenElements: true});
  await fireEvent(message, 'layout', {nativeEvent: {layout: {width: 800, height}}});
  return StyleSheet.flatten((screen.toJSON() as unknown as {props: ViewProps}).props.style);
}

it('lays a short chat out at its own size and a very long one smaller', async () => {
  expect(await layOut(1000)).toMatchObject({width: 800, left: -20000});

  const {width, height} = (await layOut(60_000)) as {width: number; height: number};
  expect(height * PixelRatio.get()).toBeLessThanOrEqual(32_001);
  expect(width / height).toBeCloseTo(800 / 60_000);
});

it('refuses to capture a view that is not there', async () => {
  await expect(captureShareImageStack({current: null})).rejects.toThrow('Missing capture view ref');
  expect(SHARE_IMAGE_CAPTURE_DOM_ID).toBe('qm-share-image-capture-host');
});
