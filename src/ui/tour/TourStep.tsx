import {useEffect, useRef, type PropsWithChildren} from 'react';
import {View, type HostInstance, type StyleProp, type ViewStyle} from 'react-native';
import {useTour} from './TourProvider';
import type {TourArea} from './tourStore';

interface TourStepProps {
  order: number;
  name: string;
  text: string;
  style?: StyleProp<ViewStyle>;
}

/** Marks what it holds as a step of the guided tour. */
export function TourStep({order, name, text, style, children}: PropsWithChildren<TourStepProps>) {
  const element = useRef<HostInstance>(null);
  const register = useTour(tour => tour.register);

  useEffect(() => {
    const measure = () =>
      new Promise<TourArea>(resolve => {
        element.current?.measureInWindow((x, y, width, height) => resolve({x, y, width, height}));
      });
    return register({order, name, text, measure});
  }, [register, order, name, text]);

  return (
    <View ref={element} collapsable={false} style={style}>
      {children}
    </View>
  );
}
