import {useEffect, useEffectEvent, useRef, useState, type ComponentRef} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {PULL_DISTANCE, type PullControlProps} from './PullControl.types';
import {followPulls} from './pullGesture.web';

const DISC_SIZE = 36;
const RESTING_TOP = 16;

/** Lets a list be pulled down at its top. The toolkit's own control is an empty view in a browser. */
export function PullControl({
  refreshing,
  enabled = true,
  onRefresh,
  color,
  style,
  children,
}: PullControlProps) {
  const area = useRef<ComponentRef<typeof View>>(null);
  const [distance, setDistance] = useState(0);
  const refresh = useEffectEvent(onRefresh);
  const isListening = enabled && !refreshing;

  useEffect(() => {
    if (!isListening) return;
    return followPulls(area.current as unknown as HTMLElement, {
      onMove: setDistance,
      onPull: () => refresh(),
    });
  }, [isListening]);

  const progress = refreshing ? 1 : Math.min(distance / PULL_DISTANCE, 1);
  return (
    <View ref={area} style={[styles.area, style]}>
      {children}
      {progress > 0 && (
        <View
          style={[styles.disc, {opacity: progress, top: progress * (RESTING_TOP + DISC_SIZE) - DISC_SIZE}]}
        >
          <ActivityIndicator size="small" color={color} animating={refreshing} hidesWhenStopped={false} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  area: {flex: 1, overflow: 'hidden'},
  disc: {
    position: 'absolute',
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: DISC_SIZE,
    height: DISC_SIZE,
    borderRadius: DISC_SIZE / 2,
    backgroundColor: '#ffffff',
    boxShadow: '0 2px 8px rgba(15, 17, 21, 0.16)',
    pointerEvents: 'none',
  },
});
