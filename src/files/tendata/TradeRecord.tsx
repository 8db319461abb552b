import {StyleSheet, Text, View} from 'react-native';
import type {TendataTrade} from '@/api/tradeFile';
import {formatTendataAmount} from '@/state/chat/actions/tendataTexts';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {formatDay, isSet} from './formats';

/** One shipment; `color` is that of its list. */
export function TradeRecord({trade, color}: {trade: TendataTrade; color: string}) {
  const {Colors} = useThemeContext();
  const {date, sumOfUsd, goodsDesc, hsCode, quantity, quantityUnit} = trade;
  const detail = [styles.text, {color: Colors.TEXT_2}];
  // Below each other: a quantity beside one of several codes would seem to belong to it.
  const facts = [
    ...(hsCode ?? []).map(code => `HS: ${code}`),
    isSet(quantity) && `数量: ${quantity} ${quantityUnit ?? ''}`.trimEnd(),
  ].filter(Boolean);

  return (
    <View style={styles.record}>
      <View style={styles.top}>
        <Text style={[styles.text, styles.date, {color: Colors.TEXT_1}]}>
          {date ? formatDay(date) : '未知日期'}
        </Text>
        {!!sumOfUsd && <Text style={[styles.amount, {color}]}>{formatTendataAmount(sumOfUsd)}</Text>}
      </View>
      {goodsDesc?.filter(Boolean).map((goods, place) => (
        <Text key={place} selectable style={[styles.text, {color: Colors.TEXT_1}]}>
          {goods}
        </Text>
      ))}
      {facts.length > 0 && (
        <Text selectable style={detail}>
          {facts.join('\n')}
        </Text>
      )}
      {!!trade.exporter && <Text style={detail}>供应商: {trade.exporter}</Text>}
      {!!trade.portOfDeparture && !!trade.portOfArrival && (
        <Text style={detail}>
          {trade.portOfDeparture} → {trade.portOfArrival}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  record: {gap: 4},
  top: {flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12},
  date: {fontWeight: '500'},
  amount: {fontSize: 15, lineHeight: 22, fontWeight: '600', fontVariant: ['tabular-nums']},
  text: {fontSize: 13, lineHeight: 19},
});
