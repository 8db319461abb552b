import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {NextStepButton, type NextStepButtonProps} from '@/ui/controls/NextStepButton';

export function Section({title, children}: PropsWithChildren<{title: string}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.section, {backgroundColor: Colors.BG_1}]}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {title}
      </Text>
      <View style={styles.items}>{children}</View>
    </View>
  );
}

/** One state of a component, with its name above it. */
export function Sample({name, isWide, children}: PropsWithChildren<{name: string; isWide?: boolean}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.sample, isWide && styles.wide]}>
      <Text style={[styles.name, {color: Colors.TEXT_2}]}>{name}</Text>
      {children}
    </View>
  );
}

/** Opens or changes a sample. */
export const SampleButton = (button: Pick<NextStepButtonProps, 'text' | 'onPress'>) => (
  <NextStepButton textSize={14} paddingVertical={8} {...button} />
);

const styles = StyleSheet.create({
  section: {gap: 16, padding: 16, borderRadius: 16},
  title: {fontSize: 18, fontWeight: '700'},
  items: {flexDirection: 'row', flexWrap: 'wrap', gap: 20, alignItems: 'flex-start'},
  sample: {gap: 8, width: 326, maxWidth: '100%', alignItems: 'flex-start'},
  wide: {width: '100%', alignItems: 'stretch'},
  name: {fontSize: 12},
});
