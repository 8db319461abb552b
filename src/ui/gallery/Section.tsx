import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';

export function Section({title, children}: PropsWithChildren<{title: string}>) {
  return (
    <View style={styles.section}>
      <Text role="heading" style={styles.title}>
        {title}
      </Text>
      <View style={styles.items}>{children}</View>
    </View>
  );
}

/** One state of a component, with its name above it. */
export function Sample({name, isWide, children}: PropsWithChildren<{name: string; isWide?: boolean}>) {
  return (
    <View style={[styles.sample, isWide && styles.wide]}>
      <Text style={styles.name}>{name}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: {gap: 16, padding: 16, borderRadius: 16, backgroundColor: '#fff'},
  title: {fontSize: 18, fontWeight: '700', color: '#2D3644'},
  items: {flexDirection: 'row', flexWrap: 'wrap', gap: 20, alignItems: 'flex-start'},
  sample: {gap: 8, width: 300, maxWidth: '100%', alignItems: 'flex-start'},
  wide: {width: '100%', alignItems: 'stretch'},
  name: {fontSize: 12, color: '#6b7480'},
});
