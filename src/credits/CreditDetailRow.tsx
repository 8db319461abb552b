import {memo, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {PointsFlow} from '@/api/credits';
import {formatUtcToLocal} from '@/core/time';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {DetailList} from '@/ui/icons';
import {useResponsive} from '@/ui/responsive';
import {useIsCompact} from '@/ui/useIsCompact';
import {formatAmount} from '@/state/credits/points';
import {IconButton} from '@/ui/controls/IconButton';
import {HoverPopover} from '@/ui/layers/HoverPopover';
import {PANEL_SHADOW} from '@/ui/tokens';

/** One entry of the ledger. */
export const CreditDetailRow = memo(function CreditDetailRow({entry}: {entry: PointsFlow}) {
  const {Colors} = useThemeContext();
  const isMobile = useResponsive(screen => screen.isMobile);
  const {text: amount, isGain} = formatAmount(entry.total_points);
  return (
    <View style={[styles.row, {borderColor: Colors.BORDER_1}]}>
      <View style={styles.left}>
        <View style={styles.titleLine}>
          <Text style={[styles.title, {color: Colors.TEXT_1, fontSize: isMobile ? 16 : 14}]}>
            {entry.title}
          </Text>
          {entry.points_details.length > 0 && <ChargeItems entry={entry} />}
        </View>
        <Text style={[styles.note, {color: Colors.TEXT_2}]}>{formatUtcToLocal(entry.created_at)}</Text>
      </View>
      <View style={styles.right}>
        <Text style={[styles.amount, {color: isGain ? Colors.BRAND_1 : Colors.TEXT_1}]}>{amount}</Text>
        {isGain && !!entry.expire_at && (
          <Text style={[styles.note, {color: Colors.TEXT_2}]}>
            {`${formatUtcToLocal(entry.expire_at, 'yyyy/mm/dd hh:MM')}过期`}
          </Text>
        )}
      </View>
    </View>
  );
});

/** The button behind a charge's title, and the items of the charge. */
function ChargeItems({entry}: {entry: PointsFlow}) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const [isOpen, setIsOpen] = useState(false);
  const panel = {
    placement: 'right-start' as const,
    offset: 15,
    contentStyle: [styles.popover, {backgroundColor: Colors.BG_1}],
    content: (
      <>
        <Text role="heading" style={[styles.heading, {color: Colors.TEXT_1}]}>
          积分扣除明细
        </Text>
        {!!entry.flow_no && (
          <Text selectable style={[styles.note, {color: Colors.TEXT_2}]}>
            {`流水号：${entry.flow_no}`}
          </Text>
        )}
        {entry.points_details.map(({title, points}, index) => (
          // The items have no id and never change their order.
          <View key={index} style={styles.item}>
            <Text style={[styles.itemTitle, {color: Colors.TEXT_1}]}>{title}</Text>
            <Text style={[styles.itemPoints, {color: Colors.TEXT_1}]}>{points}</Text>
          </View>
        ))}
      </>
    ),
    children: (
      <IconButton
        aria-label="积分扣除明细"
        hoverType="opacity"
        // In a wide window the press gives the focus, which opens the panel there.
        onPress={() => setIsOpen(isCompact)}
        style={styles.detailButton}
      >
        <DetailList size={20} color={Colors.TEXT_2} />
      </IconButton>
    ),
  };
  return isCompact ? (
    <GeneralPopover {...panel} visible={isOpen} onOpenChange={setIsOpen} />
  ) : (
    <HoverPopover {...panel} />
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    paddingVertical: 12,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  left: {flex: 1, gap: 4},
  titleLine: {flexDirection: 'row', alignItems: 'center'},
  title: {flexShrink: 1, lineHeight: 22},
  right: {alignItems: 'flex-end', gap: 4},
  amount: {fontSize: 16, lineHeight: 22, fontWeight: '600'},
  note: {fontSize: 12, lineHeight: 16},
  // A full target for a finger around a small icon, without moving the line's other parts.
  detailButton: {marginVertical: -11, marginLeft: -4},
  popover: {
    width: 240,
    padding: 12,
    gap: 8,
    borderRadius: 8,
    ...PANEL_SHADOW,
  },
  heading: {fontSize: 14, lineHeight: 20, fontWeight: '600'},
  item: {flexDirection: 'row', justifyContent: 'space-between', gap: 12},
  itemTitle: {flex: 1, fontSize: 13, lineHeight: 18},
  itemPoints: {fontSize: 13, lineHeight: 18},
});
