import type {BottomTabBarButtonProps} from '@react-navigation/bottom-tabs';
import type {ReactNode} from 'react';
import {Pressable, StyleSheet} from 'react-native';
import {ms} from '@/ui/tokens';
import {TourStep} from '@/ui/tour/TourStep';

interface TabTourStep {
  order: number;
  name: string;
  text: string;
}

/** A tab's touch area; some of them are steps of the first-use tour. */
export function tabButton(step?: TabTourStep) {
  return function TabButton(props: BottomTabBarButtonProps): ReactNode {
    const {children, onPress, onLongPress, testID, 'aria-selected': isSelected} = props;
    const button = (
      <Pressable
        role="tab"
        aria-selected={isSelected}
        testID={testID}
        onPress={onPress}
        onLongPress={onLongPress}
        style={({pressed}) => [styles.button, pressed && styles.pressed]}
      >
        {children}
      </Pressable>
    );
    if (!step) return button;
    return (
      <TourStep {...step} style={styles.step}>
        {button}
      </TourStep>
    );
  };
}

const styles = StyleSheet.create({
  step: {flex: 1, alignSelf: 'stretch'},
  button: {
    flex: 1,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    gap: ms(2),
    borderRadius: 12,
  },
  pressed: {opacity: 0.6},
});
