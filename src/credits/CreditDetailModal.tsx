import {useCallback, useEffect, useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import type {PointsFlow} from '@/api/credits';
import {GrowingList} from '@/device/views/GrowingList';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {keyOfFlow} from '@/state/credits/ledger';
import {formatBalance} from '@/state/credits/points';
import {isHeldByLimit, spendableOf} from '@/state/credits/spendable';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isInOrganisation} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import {EmptyState} from '@/ui/states/EmptyState';
import {RetryLine} from '@/ui/states/RetryLine';
import {useRetryByItself} from '@/ui/states/useRetryByItself';
import {useIsCompact} from '@/ui/useIsCompact';
import {ContractLink} from './ContractLink';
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
  const points = useCreditContext(spendableOf);
  // Members spend from one account. The entries below are the user's alone.
  const isInTeam = useNavigationContext(isInOrganisation);
  const isShared = useCreditContext(purse => !isHeldByLimit(purse)) && isInTeam;
  return (
    <>
      <View style={styles.balance}>
        <View style={styles.labels}>
          <Text style={[styles.label, {color: Colors.TEXT_2}]}>
            {isShared ? '团队剩余小鱼干' : '剩余小鱼干'}
          </Text>
          <ContractLink />
        </View>
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          style={[isSheet ? styles.large : styles.medium, {color: Colors.BRAND_1}]}
        >
          {formatBalance(points)}
        </Text>
      </View>
      <Entries isSheet={isSheet} />
    </>
  );
}

function Entries({isSheet}: {isSheet: boolean}) {
  const {Colors} = useThemeContext();
  const entries = useCreditContext(credits => credits.creditDetail);
  const phase = useCreditContext(credits => credits.ledgerPhase);
  const hasOlder = useCreditContext(credits => credits.hasOlderEntries);
  const refreshEntries = useCreditContext(credits => credits.refreshCreditDetail);
  const refreshBalance = useCreditContext(credits => credits.refreshCredit);
  const readOlder = useCreditContext(credits => credits.readOlderEntries);
  const [isCutOff, setIsCutOff] = useState(false);
  // Together, so that the balance above is the one that the newest entry has left.
  const refresh = useCallback(
    () => Promise.all([refreshBalance(), refreshEntries()]),
    [refreshBalance, refreshEntries],
  );
  useEffect(() => void refresh(), [refresh]);

  async function readOn() {
    setIsCutOff(false);
    setIsCutOff(!(await readOlder()));
  }
  useRetryByItself(isCutOff && hasOlder, readOn);

  return (
    <GrowingList
      aria-label="积分明细"
      style={isSheet ? styles.fill : styles.card}
      contentContainerStyle={entries.length === 0 && styles.centred}
      data={entries}
      keyExtractor={keyOf}
      renderItem={renderRow}
      ListEmptyComponent={<EmptyState phase={phase} text="暂无积分明细" onRetry={refresh} />}
      ListFooterComponent={
        !hasOlder ? undefined : isCutOff ? (
          <View style={styles.foot}>
            <RetryLine onRetry={readOn} />
          </View>
        ) : (
          <ActivityIndicator color={Colors.BRAND_1} style={styles.foot} />
        )
      }
      onEndReached={() => !isCutOff && void readOn()}
      showsVerticalScrollIndicator={false}
      nestedScrollEnabled
    />
  );
}

const styles = StyleSheet.create({
  balance: {paddingVertical: 12, gap: 4},
  labels: {flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center'},
  label: {fontSize: 14, lineHeight: 20},
  large: {fontSize: 50, lineHeight: 60, fontWeight: '700'},
  medium: {fontSize: 32, lineHeight: 40, fontWeight: '700'},
  fill: {flex: 1},
  card: {minHeight: 250, maxHeight: 450},
  centred: {flexGrow: 1},
  foot: {paddingVertical: 12, alignItems: 'center'},
});
