import {memo} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms, palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';

const QUICK_LABELS = ['客户挖掘', '客户背调', '竞争对手', '交易风险', '采购节奏预测', '生成背调报告'];
const NEW_LABEL = '客户挖掘';

type QuickActionsProps = {
  isCentered: boolean;
  onPress: (label: string) => void;
};

/** Beginnings of common questions. */
export const QuickActions = memo(function QuickActions({isCentered, onPress}: QuickActionsProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const row = [styles.row, isCentered && styles.centered];
  const chips = QUICK_LABELS.map(label => (
    <GeneralPressable key={label} style={styles.target} hoverType="opacity" onPress={() => onPress(label)}>
      <View style={[styles.chip, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
        <Text style={[styles.label, {color: Colors.TEXT_1}]}>{label}</Text>
      </View>
      {label === NEW_LABEL && (
        <View style={styles.badge}>
          <Text style={styles.badgeText}>新</Text>
        </View>
      )}
    </GeneralPressable>
  ));

  // A mouse cannot push a row sideways.
  if (!isCompact) return <View style={[row, styles.wrapping]}>{chips}</View>;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.scroller}
      contentContainerStyle={row}
    >
      {chips}
    </ScrollView>
  );
});

const styles = StyleSheet.create({
  scroller: {flexGrow: 0},
  row: {flexDirection: 'row', columnGap: 8, paddingHorizontal: ms(16), flexGrow: 1},
  wrapping: {flexWrap: 'wrap', pointerEvents: 'box-none'},
  centered: {justifyContent: 'center'},
  // The chip looks slim, the finger gets more.
  target: {justifyContent: 'center', minHeight: 44},
  chip: {
    height: ms(32),
    justifyContent: 'center',
    paddingHorizontal: ms(12),
    borderRadius: ms(16),
    borderWidth: 1,
  },
  label: {fontSize: ms(13), lineHeight: ms(18)},
  badge: {
    position: 'absolute',
    top: 0,
    right: -2,
    height: ms(16),
    justifyContent: 'center',
    paddingHorizontal: ms(5),
    borderRadius: ms(8),
    backgroundColor: palette.brand_1,
    pointerEvents: 'none',
  },
  badgeText: {fontSize: ms(10), lineHeight: ms(12), fontWeight: '500', color: palette.white},
});
