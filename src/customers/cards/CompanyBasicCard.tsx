import {memo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {RightTopCircle} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {CompanyActions} from '../CompanyActions';
import {CompanyContacts} from '../contacts/CompanyContacts';
import {TickBox} from '../TickBox';
import {CompactSummary} from './CompactSummary';
import {useCompanyCard, type CompanyBasicCardProps, type CompanyCard} from './useCompanyCard';
import {WideSummary} from './WideSummary';

/** One company in a list: whom it fits, what it does and whom to ask. Opened, it shows the people. */
export const CompanyBasicCard = memo(function CompanyBasicCard(props: CompanyBasicCardProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const card = useCompanyCard(props);
  return (
    <View style={[styles.row, card.selectionMode && styles.untouched]}>
      {card.selectionMode && <SelectionBox companyId={card.company.id} />}
      <View style={[styles.card, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
        {isCompact ? <CompactSummary card={card} /> : <WideSummary card={card} />}
        {card.isExpanded && <Details card={card} hasActions={card.isOwner && !isCompact} />}
      </View>
    </View>
  );
});

function Details({card, hasActions}: {card: CompanyCard; hasActions: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.details, {backgroundColor: Colors.BG_2}]}>
      <Text role="heading" style={[styles.sectionTitle, {color: Colors.TEXT_1}]}>
        关键联系人
      </Text>
      <CompanyContacts
        company={card.company}
        isOwner={card.isOwner}
        surfaceBackground={Colors.BG_1}
        background={Colors.BG_2}
        onMineContacts={() => card.ask('contacts')}
      />
      <View style={styles.actionLine}>
        {hasActions && <CompanyActions followUpText="追问" onAsk={card.ask} onAssignTags={card.assignTags} />}
        <GeneralPressable hitSlop={6} onPress={card.openDetail} style={styles.openDetail}>
          <RightTopCircle size={16} />
          <Text style={[styles.openText, {color: Colors.TEXT_1}]}>详情信息</Text>
        </GeneralPressable>
      </View>
    </View>
  );
}

function SelectionBox({companyId}: {companyId: number}) {
  const isSelected = useCustomerContext(customers => customers.isCompanySelected(companyId));
  return (
    <View style={styles.box}>
      <TickBox isTicked={isSelected} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  untouched: {pointerEvents: 'none'},
  box: {width: ms(20), alignItems: 'center'},
  card: {flex: 1, borderWidth: 1, borderRadius: ms(12), overflow: 'hidden'},
  details: {gap: ms(10), padding: ms(12)},
  sectionTitle: {fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
  actionLine: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6},
  openDetail: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(6),
    minHeight: ms(32),
    marginLeft: 'auto',
    paddingHorizontal: 6,
    borderRadius: 8,
  },
  openText: {fontSize: ms(13), lineHeight: ms(18), fontWeight: '500'},
});
