import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** A panel with its title in a tinted band. */
export function Card({title, children}: {title: string; children?: ReactNode}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.card, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
      <View style={[styles.band, {backgroundColor: Colors.BRAND_10}]}>
        <Text role="heading" aria-level={2} style={[styles.title, {color: Colors.TEXT_1}]}>
          {title}
        </Text>
      </View>
      <View style={styles.content}>{children}</View>
    </View>
  );
}

interface FieldProps {
  label: string;
  value: string;
  /** The value stands under its label, for long texts. */
  isBelow?: boolean;
}

export function Field({label, value, isBelow = false}: FieldProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={isBelow ? styles.fieldBelow : styles.field}>
      <Text style={[styles.text, !isBelow && styles.label, {color: Colors.TEXT_2}]}>{label}</Text>
      <Text selectable style={[styles.text, !isBelow && styles.value, {color: Colors.TEXT_1}]}>
        {value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {borderRadius: 12, borderWidth: 1, overflow: 'hidden'},
  band: {paddingHorizontal: 16, paddingVertical: 10},
  title: {fontSize: 16, lineHeight: 22, fontWeight: '600'},
  content: {padding: 16, gap: 12},
  field: {flexDirection: 'row', gap: 12},
  fieldBelow: {gap: 4},
  text: {fontSize: 14, lineHeight: 20},
  label: {width: 76},
  value: {flex: 1, minWidth: 0},
});
