import {StyleSheet, Text, View} from 'react-native';
import type {TendataContact} from '@/api/tradeFile';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {colors} from '@/ui/designTokens';

const CHECKED = {color: colors.semantic.info[700], backgroundColor: colors.semantic.info[100]};
const UNCHECKED = {color: colors.semantic.warning[800], backgroundColor: colors.semantic.warning[100]};

/** A person at the company. */
export function Contact({name, status, positionTag, position, email, location}: TendataContact) {
  const {Colors} = useThemeContext();
  const {color, backgroundColor} = status === 'WHITE' ? CHECKED : UNCHECKED;
  const detail = [styles.text, {color: Colors.TEXT_2}];
  return (
    <View style={styles.contact}>
      <View style={styles.top}>
        <Text selectable style={[styles.name, {color: Colors.TEXT_1}]}>
          {name}
        </Text>
        <Text numberOfLines={1} style={[styles.tag, {color, backgroundColor}]}>
          {positionTag || 'OTHER'}
        </Text>
      </View>
      <Text selectable style={detail}>
        {position}
      </Text>
      {!!email && (
        <Text selectable style={detail}>
          📧 {email}
        </Text>
      )}
      {!!location && <Text style={detail}>📍 {location}</Text>}
    </View>
  );
}

const styles = StyleSheet.create({
  contact: {gap: 4},
  top: {flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12},
  name: {flex: 1, minWidth: 0, fontSize: 15, lineHeight: 22, fontWeight: '600'},
  tag: {
    flexShrink: 0,
    maxWidth: '50%',
    paddingHorizontal: 8,
    borderRadius: 11,
    overflow: 'hidden',
    fontSize: 12,
    lineHeight: 22,
    fontWeight: '500',
  },
  text: {fontSize: 13, lineHeight: 19},
});
