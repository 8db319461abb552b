import type {PressableProps} from 'react-native';

/** Props that make a pressable a button for screen readers. */
export const buttonRole: Pick<PressableProps, 'role' | 'ref'> = {role: 'button'};
