import type {NativeStackNavigationOptions} from '@react-navigation/native-stack';

/** Every page draws its own header, and a back swipe may start anywhere on it. */
export const stackOptions: NativeStackNavigationOptions = {
  headerShown: false,
  gestureEnabled: true,
  fullScreenGestureEnabled: true,
  gestureDirection: 'horizontal',
  animation: 'slide_from_right',
};
