import {useEffect, useMemo} from 'react';
import {StyleSheet} from 'react-native';
import {PlainView} from '@/device/views/Plain';
import type {WithActions} from '@/state/chat/actions/messageActions';
import {useCustomerContext} from '@/state/customers/CustomerContext';
import {TendataRecordAction} from '../TendataRecordAction';
import {comparedCompanies, recordsByOwner} from './tradeOwners';

interface AnswerTradeProps {
  records: readonly unknown[];
  actions: WithActions['actions'];
}

/** Customs records in an answer. Where it compares companies, each has its own tables with its name. */
export function AnswerTrade({records, actions}: AnswerTradeProps) {
  const book = useCustomerContext(customers => customers.companies);
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  const groups = useMemo(() => recordsByOwner(records, {actions}, book), [records, actions, book]);

  // The book itself is read only where it is opened.
  const unread = comparedCompanies({actions})
    .filter(id => !book.some(company => company.id === id))
    .join();
  useEffect(() => {
    if (unread) for (const id of unread.split(',')) void refreshSpecificCompany(Number(id));
  }, [unread, refreshSpecificCompany]);

  return (
    <PlainView style={styles.groups}>
      {groups.map(({owner, rows}) => (
        <TendataRecordAction key={owner} owner={owner} record={rows} />
      ))}
    </PlainView>
  );
}

const styles = StyleSheet.create({groups: {gap: 14}});
