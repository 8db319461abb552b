import {useEffect, useRef, useState, type PropsWithChildren} from 'react';
import {StyleSheet, useWindowDimensions, View, type HostInstance} from 'react-native';
import Svg, {Path} from 'react-native-svg';
import {useOwnBackStep} from '@/device/input/systemBack';
import {palette} from '../tokens';
import type {TourArea} from './tourStore';

const MARGIN = 8;
const BUBBLE_DISTANCE = 12;
const CORNER = 12;

interface TourOverlayProps {
  measure: () => Promise<TourArea>;
  onLeave: () => void;
}

/** Dims the screen around the marked element and puts the bubble above or below it, where there is more room. */
export function TourOverlay({measure, onLeave, children}: PropsWithChildren<TourOverlayProps>) {
  const layer = useRef<HostInstance>(null);
  const window = useWindowDimensions();
  const [area, setArea] = useState<TourArea | null>(null);

  useEffect(() => {
    let isCurrent = true;
    // The layer may start below a status bar, so the element's place is taken relative to it.
    layer.current?.measureInWindow(async (left, top) => {
      const found = await measure();
      if (isCurrent) setArea({...found, x: found.x - left, y: found.y - top});
    });
    return () => {
      isCurrent = false;
    };
  }, [measure, window.width, window.height]);

  useOwnBackStep(onLeave);

  const isLow = area !== null && area.y + area.height / 2 > window.height / 2;
  const distance = MARGIN + BUBBLE_DISTANCE;
  const bubblePlace =
    area && (isLow ? {bottom: window.height - area.y + distance} : {top: area.y + area.height + distance});

  return (
    <View ref={layer} collapsable={false} style={StyleSheet.absoluteFill} accessibilityViewIsModal>
      {area && (
        <>
          <Svg width="100%" height="100%" style={StyleSheet.absoluteFill}>
            <Path
              d={outlineAround(area, window)}
              fill={palette.black}
              fillOpacity={0.55}
              fillRule="evenodd"
            />
          </Svg>
          <View style={[styles.bubble, bubblePlace]}>{children}</View>
        </>
      )}
    </View>
  );
}

/** The whole window with a rounded hole over the element. */
function outlineAround(area: TourArea, window: {width: number; height: number}): string {
  const left = area.x - MARGIN;
  const top = area.y - MARGIN;
  const width = area.width + 2 * MARGIN;
  const height = area.height + 2 * MARGIN;
  const corner = (x: number, y: number) => `a${CORNER},${CORNER} 0 0 1 ${x * CORNER},${y * CORNER}`;
  return [
    `M0,0H${window.width}V${window.height}H0Z`,
    `M${left + CORNER},${top}h${width - 2 * CORNER}${corner(1, 1)}v${height - 2 * CORNER}${corner(-1, 1)}`,
    `h${2 * CORNER - width}${corner(-1, -1)}v${2 * CORNER - height}${corner(1, -1)}Z`,
  ].join('');
}

const styles = StyleSheet.create({
  bubble: {position: 'absolute', left: 16, right: 16, alignItems: 'center'},
});
