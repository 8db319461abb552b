import {Text} from 'react-native';
export function RootApp() {
  return <Text>Hi {process.env.EXPO_PUBLIC_APP_FORM}</Text>;
}
