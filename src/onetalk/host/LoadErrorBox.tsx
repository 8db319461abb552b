import {Text, View} from 'react-native';
import {DEFAULT_STYLES} from './hostStyles';

export function LoadErrorBox({error}: {error: string}) {
  return (
    <View role="alert" style={DEFAULT_STYLES.errorContainer}>
      <Text style={DEFAULT_STYLES.errorTitle}>⚠️ WebView Error</Text>
      <Text style={DEFAULT_STYLES.errorText}>{error}</Text>
    </View>
  );
}
