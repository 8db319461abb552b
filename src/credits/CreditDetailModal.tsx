import {FlatList, StyleSheet, Text, View} from 'react-native';
import type {PointsFlow} from '@/api/credits';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {keyOfFlow} from '@/state/credits/ledger';
import {formatBalance} from '@/state/credits/points';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import {useIsCompact} from '@/ui/useIsCompact';
import {CreditDetailRow} from './CreditDetailRow';

interface CreditDetailModalProps {
  isOpen: boolean;
  onClose: () => void;
}

const keyOf = (entry: PointsFlow, index: number) => String(keyOfFlow(entry) ?? index);
const renderRow = ({item}: {item: PointsFlow}) => <CreditDetailRow entry={item} />;

/** What is left of the user's points, and where they came from and went. */
export function CreditDetailModal({isOpen, onClose}: CreditDetailModalProps) {
  const isSheet = useIsCompact();
  return (
    <ContentDialog
      visible={isOpen}
      onClose={onClose}
      title="积分详情"
      fromBottom={isSheet}
      width={isSheet ? '100%' : 500}
      height={isSheet ? '90%' : undefined}
      contentPadding={16}
    >
      <PointsOverview isSheet={isSheet} />
    </ContentDialog>
  );
}

function PointsOverview({isSheet}: {isSheet: boolean}) {
  const {Colors} = useThemeContext();
  const balance = useCreditContext(({isBalanceKnown, quotaEnabled, remainingQuota, credit}) => {
    if (!isBalanceKnown) return undefined;
    return quotaEnabled ? remainingQuota : credit;
  });
  const entries = useCreditContext(credits => credits.creditDetail);
  return (
    <>
      <View style={styles.balance}>
        <Text style={[styles.label, {color: Colors.TEXT_2}]}>剩余小鱼干</Text>
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          style={[isSheet ? styles.large : styles.medium, {color: Colors.BRAND_1}]}
        >
          {formatBalance(balance)}
        </Text>
      </View>
      <FlatList
        aria-label="积分明细"
        style={isSheet ? styles.fill : styles.card}
        data={entries}
        keyExtractor={keyOf}
        renderItem={renderRow}
        showsVerticalScrollIndicator={false}
        nestedScrollEnabled
      />
    </>
  );
}

const styles = StyleSheet.create({
  balance: {paddingVertical: 12, gap: 4},
  label: {fontSize: 14, lineHeight: 20},
  large: {fontSize: 50, lineHeight: 60, fontWeight: '700'},
  medium: {fontSize: 32, lineHeight: 40, fontWeight: '700'},
  fill: {flex: 1},
  card: {minHeight: 250, maxHeight: 450},
});
