import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';

/** The toolkit passes a dialog's name on to browsers alone. */
export const NamedLayer = ({label, children}: PropsWithChildren<{label?: string}>) => (
  <View accessibilityLabel={label} collapsable={false} style={styles.layer}>
    {children}
  </View>
);

const styles = StyleSheet.create({layer: {flex: 1}});
