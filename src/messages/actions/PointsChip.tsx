import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {groupDigits} from '@/core/groupDigits';
import type {ChatMessage, PointsDetail} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {FishCoin} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {PlainText, PlainView} from '@/device/views/Plain';
import {RepeatedGlyph} from '@/device/views/RepeatedGlyph';

/** What an answer cost. Pressed, it tells for what. */
export function PointsChip({
  message: {type, total_points, points_details},
}: {
  message: Pick<ChatMessage, 'type' | 'total_points' | 'points_details'>;
}) {
  const {Colors} = useThemeContext();
  const [isOpen, setIsOpen] = useState(false);
  // The number 0 says that nothing is known; "0" says that it was free.
  const points = total_points ? Number(total_points) : NaN;
  if (Number.isNaN(points)) return null;

  const text = points === 0 ? '免费' : groupDigits(points);
  const label = (
    <>
      <RepeatedGlyph look={`coin ${Colors.BRAND_1}`}>
        <FishCoin size={ms(16)} color={Colors.BRAND_1} />
      </RepeatedGlyph>
      <PlainText style={[styles.points, {color: Colors.BRAND_1}]}>{text}</PlainText>
    </>
  );
  if (points === 0) return type === 'USER' ? null : <PlainView style={styles.chip}>{label}</PlainView>;

  return (
    <GeneralPopover
      visible={isOpen}
      onOpenChange={setIsOpen}
      placement="right-start"
      hasArrow
      content={<PointsList details={points_details?.filter(Boolean) ?? []} />}
    >
      <GeneralPressable
        hoverType="opacity"
        accessibilityLabel={`消耗小鱼干 ${text}，查看明细`}
        hitSlop={4}
        onPress={() => setIsOpen(true)}
        style={styles.chip}
      >
        {label}
      </GeneralPressable>
    </GeneralPopover>
  );
}

function PointsList({details}: {details: PointsDetail[]}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.list}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        积分扣除明细
      </Text>
      {details.map(({title, points}, place) => (
        <View key={`${place} ${title}`} style={styles.row}>
          <Text style={[styles.cause, {color: Colors.TEXT_2}]}>{title}</Text>
          <Text style={[styles.amount, {color: Colors.TEXT_1}]}>{points > 0 ? `+${points}` : points}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {flexDirection: 'row', alignItems: 'center', gap: 4, minHeight: 36, paddingHorizontal: 8},
  points: {fontSize: ms(13), lineHeight: ms(18), fontWeight: '700', fontVariant: ['tabular-nums']},
  list: {
    gap: 8,
    minWidth: 200,
    // Fits beside the chip on the narrowest phones.
    maxWidth: 232,
    padding: 16,
    borderRadius: 12,
    // Lets only a hint of the chat through, so that the figures stay easy to read.
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
    shadowColor: '#000',
    shadowOffset: {width: 0, height: 4},
    shadowOpacity: 0.12,
    shadowRadius: 16,
    elevation: 6,
  },
  title: {fontSize: 14, lineHeight: 20, fontWeight: '700'},
  row: {flexDirection: 'row', justifyContent: 'space-between', gap: 16},
  cause: {flexShrink: 1, fontSize: 13, lineHeight: 19},
  amount: {fontSize: 13, lineHeight: 19, fontVariant: ['tabular-nums']},
});
