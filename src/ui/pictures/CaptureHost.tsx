import {useState, type ReactNode, type Ref} from 'react';
import {StyleSheet, View, type HostInstance, type LayoutChangeEvent} from 'react-native';
import {shrinkForCapture} from '@/device/media/captureView';
import {SHARE_IMAGE_CAPTURE_DOM_ID, WEB_CAPTURE_OFFSCREEN_LEFT_PX} from './captureShareImage';
import {CaptureContext} from './useIsCaptured';

interface CaptureHostProps {
  /** The view to hand to `captureShareImageStack`; there also while nothing is in it. */
  hostRef: Ref<HostInstance>;
  width: number;
  backgroundColor: string;
  children?: ReactNode;
}

/** Lays out what is to become a picture, far outside the screen; very long content smaller, so that it fits. */
export function CaptureHost({hostRef, width, backgroundColor, children}: CaptureHostProps) {
  const [height, setHeight] = useState(0);
  const scale = height ? shrinkForCapture(width, height) : 1;
  const isShrunk = scale < 1;
  const measure = (event: LayoutChangeEvent) => setHeight(event.nativeEvent.layout.height);

  return (
    <View
      ref={hostRef}
      nativeID={SHARE_IMAGE_CAPTURE_DOM_ID}
      collapsable={false}
      pointerEvents="none"
      aria-hidden
      style={[
        styles.host,
        children ? {width: width * scale, backgroundColor} : styles.empty,
        isShrunk && {height: height * scale, overflow: 'hidden'},
      ]}
    >
      {children ? (
        <View
          onLayout={measure}
          style={[
            {width},
            isShrunk && {position: 'absolute', transformOrigin: 'top left', transform: [{scale}]},
          ]}
        >
          <CaptureContext value>{children}</CaptureContext>
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  host: {position: 'absolute', top: 0, left: WEB_CAPTURE_OFFSCREEN_LEFT_PX},
  empty: {width: 1, height: 1, opacity: 0, overflow: 'hidden'},
});
