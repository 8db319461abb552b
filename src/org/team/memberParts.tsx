import {StyleSheet, View} from 'react-native';
import type {OrganizationMember} from '@/api/organizationRecords';
import {getMemberDisplayName, getMemberInitial, type QuotaDisplayInfo} from '@/state/org/memberDisplay';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Person} from '../parts/Person';

export function Member({member, color}: {member: OrganizationMember; color: string}) {
  return (
    <Person
      initial={getMemberInitial(member)}
      color={color}
      name={getMemberDisplayName(member)}
      contact={member.email || member.phone || '--'}
    />
  );
}

export function UsageBar({quota, height}: {quota: QuotaDisplayInfo; height: number}) {
  const {Colors} = useThemeContext();
  const backgroundColor = quota.isHighUsage ? Colors.RED : Colors.BRAND_1;
  return (
    <View
      role="meter"
      aria-label="配额使用"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={quota.percent}
      style={[styles.track, {height, backgroundColor: Colors.BG_3}]}
    >
      <View style={[styles.track, {height, width: `${quota.percent}%`, backgroundColor}]} />
    </View>
  );
}

const styles = StyleSheet.create({track: {borderRadius: 3, overflow: 'hidden'}});
