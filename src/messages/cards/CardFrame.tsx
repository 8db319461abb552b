import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {RightTopCircle} from '@/ui/icons';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {useIsCompact} from '@/ui/useIsCompact';
import {ms} from '@/ui/tokens';

interface CardFrameProps {
  /** What the card is read out as. */
  label: string;
  /** The picture and the title. */
  children: ReactNode;
  status: string;
  /** The work is not finished. */
  isStatusMuted?: boolean;
  /** Facts behind the status; those without a text are left out. */
  facts?: (string | undefined)[];
  /** Replaces the card's own colour. Such a card stands in a list of its own and shows no arrow. */
  backgroundColor?: string | null;
  /** On wide screens: as wide as its content, instead of the whole line. */
  isCompactWhenWide?: boolean;
  /** Absent where the card leads nowhere. */
  onPress: (() => void) | undefined;
}

/** What the cards of an answer have in common: something that was made, how far it is, and a way to it. */
export function CardFrame({
  label,
  children,
  status,
  isStatusMuted = false,
  facts = [],
  backgroundColor,
  isCompactWhenWide = false,
  onPress,
}: CardFrameProps) {
  const {Colors} = useThemeContext();
  const isWide = !useIsCompact();
  const isCaptured = useIsCaptured();
  const shownFacts = facts.filter((fact): fact is string => !!fact);

  return (
    <GeneralPressable
      hoverType="shadow"
      accessibilityLabel={[label, status, ...shownFacts].join('，')}
      disabled={!onPress}
      disabledOpecity={1}
      onPress={onPress}
      style={[
        styles.card,
        isWide && isCompactWhenWide && styles.compact,
        {backgroundColor: backgroundColor ?? Colors.BG_1, borderColor: Colors.BORDER_1},
      ]}
    >
      <View style={styles.column}>
        <View style={styles.titleRow}>{children}</View>
        <View style={styles.factLines}>
          <View style={styles.facts}>
            <View style={[styles.pill, {backgroundColor: isStatusMuted ? Colors.BG_3 : Colors.BRAND_10}]}>
              <View style={[styles.dot, {backgroundColor: isStatusMuted ? Colors.TEXT_3 : Colors.BRAND_1}]} />
              <Text
                numberOfLines={1}
                style={[styles.status, {color: isStatusMuted ? Colors.TEXT_2 : Colors.TEXT_1}]}
              >
                {status}
              </Text>
            </View>
            {shownFacts.map(fact => (
              <View key={fact} style={styles.pointAndFact}>
                <Text style={[styles.fact, styles.point, {color: Colors.TEXT_3}]}>·</Text>
                <Text numberOfLines={1} style={[styles.fact, {color: Colors.TEXT_2}]}>
                  {fact}
                </Text>
              </View>
            ))}
          </View>
        </View>
      </View>
      {isWide && onPress && !backgroundColor && !isCaptured && (
        <RightTopCircle size={ms(20)} color={Colors.BRAND_1} />
      )}
    </GeneralPressable>
  );
}

/** Of the point between two facts, with the room around it. */
const POINT_WIDTH = 15;

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'stretch',
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  compact: {alignSelf: 'flex-start', maxWidth: '100%'},
  column: {flexShrink: 1, flexGrow: 1, gap: 8},
  titleRow: {flexDirection: 'row', alignItems: 'center', gap: 8},
  // Each line begins beyond the edge, so that the point before its first fact is cut off.
  factLines: {overflow: 'hidden'},
  facts: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    rowGap: 4,
    marginLeft: -POINT_WIDTH,
  },
  pointAndFact: {flexDirection: 'row', flexShrink: 1},
  point: {width: POINT_WIDTH, flexShrink: 0, textAlign: 'center'},
  pill: {
    marginLeft: POINT_WIDTH,
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    gap: 6,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 99,
  },
  dot: {width: 6, height: 6, borderRadius: 3},
  status: {flexShrink: 1, fontSize: ms(12), lineHeight: ms(18)},
  fact: {flexShrink: 1, fontSize: ms(12), lineHeight: ms(18), fontVariant: ['tabular-nums']},
});
