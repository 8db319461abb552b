import {memo} from 'react';
import {StyleSheet, Text} from 'react-native';
import type {ProspectTag} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {getTagPillAppearance} from './tagRules';

export const CompanyTagPill = memo(function CompanyTagPill({tag}: {tag: ProspectTag}) {
  const {Colors} = useThemeContext();
  return (
    <Text numberOfLines={1} style={[styles.pill, getTagPillAppearance(tag, Colors)]}>
      {tag.name}
    </Text>
  );
});

const styles = StyleSheet.create({
  pill: {
    flexShrink: 1,
    maxWidth: '100%',
    paddingHorizontal: ms(8),
    paddingVertical: ms(2),
    borderRadius: ms(6),
    overflow: 'hidden',
    fontSize: ms(12),
    lineHeight: ms(18),
    fontWeight: '500',
  },
});
