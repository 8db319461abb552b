import {useMemo} from 'react';
import {StyleSheet} from 'react-native';
import {PlainView} from '@/device/views/Plain';
import {useCustomerContext} from '@/state/customers/CustomerContext';
import {TendataRecordAction} from '../TendataRecordAction';
import {recordsByOwner} from './tradeOwners';

/** The customs records of an answer, each company's under its own name. */
export function AnswerTrade({records}: {records: readonly unknown[]}) {
  const book = useCustomerContext(customers => customers.companies);
  const groups = useMemo(() => recordsByOwner(records, book), [records, book]);
  return (
    <PlainView style={styles.groups}>
      {groups.map(({owner, rows}) => (
        <TendataRecordAction key={owner} owner={owner} record={rows} />
      ))}
    </PlainView>
  );
}

const styles = StyleSheet.create({groups: {gap: 14}});
