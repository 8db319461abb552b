import {StyleSheet, View} from 'react-native';
import type {SeatStatsDisplay} from '@/state/org/memberDisplay';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {UserAdd} from '@/ui/icons';
import {palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {Button} from '../parts/buttons';
import {Line} from '../parts/Line';
import {TitleBar} from '../parts/PageFrame';

interface TeamManagementHeaderProps {
  seatStats: SeatStatsDisplay;
  onInvitePress: () => void;
}

export function TeamManagementHeader({seatStats, onInvitePress}: TeamManagementHeaderProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const seats = (
    <View style={[styles.seats, isCompact && styles.ownLine]}>
      <Seats label="已分配账号" count={seatStats.assigned} />
      <View style={[styles.divider, {backgroundColor: Colors.BORDER_2}]} />
      <Seats label="剩余账号" count={seatStats.remaining} />
    </View>
  );
  return (
    <TitleBar title="团队管理">
      {!isCompact && seats}
      <Button
        text="邀请成员"
        color={Colors.BRAND_1}
        icon={<UserAdd size={16} color={palette.white} />}
        onPress={onInvitePress}
      />
      {isCompact && seats}
    </TitleBar>
  );
}

function Seats({label, count}: {label: string; count: string}) {
  const {Colors} = useThemeContext();
  return (
    <View role="group" aria-label={label} style={styles.count}>
      <Line size={13} isMuted>
        {label}
      </Line>
      <Line size={13} isBold style={[styles.badge, {backgroundColor: Colors.BG_3}]}>
        {count}
      </Line>
    </View>
  );
}

const styles = StyleSheet.create({
  seats: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingRight: 8},
  ownLine: {width: '100%'},
  divider: {width: 1, height: 14},
  count: {flexDirection: 'row', alignItems: 'center', gap: 6},
  badge: {minWidth: 28, paddingHorizontal: 6, paddingVertical: 1, borderRadius: 6, textAlign: 'center'},
});
