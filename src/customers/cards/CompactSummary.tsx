import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DoubleQuotes, LabelPlus} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {CompanyTagPill} from '../tags/CompanyTagPill';
import {CompanyFacts} from './CompanyFacts';
import {AddressRoom, CardControl, DomainLink, Grade, PASSED_BY, UnreadDot} from './summaryParts';
import type {CompanyCard} from './useCompanyCard';

/** What a closed card says on a narrow screen. */
export function CompactSummary({card}: {card: CompanyCard}) {
  const {Colors} = useThemeContext();
  const {company, isExpanded, toggle, selectionMode} = card;
  const Chevron = isExpanded ? ChevronUp : ChevronDown;
  // While companies are picked, a press anywhere on the card picks it.
  const resting = selectionMode && styles.resting;
  return (
    // "详情" does for a screen reader what the whole summary does for a finger.
    <CardControl card={card} {...PASSED_BY} onPress={toggle} style={styles.summary}>
      <View style={styles.heading}>
        <UnreadDot company={company} />
        <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
          {company.display_name || '-'}
        </Text>
        <AddressRoom>
          <DomainLink card={card} style={styles.domain} />
        </AddressRoom>
      </View>

      <CompanyFacts company={company} />

      {!!company.tags?.length && (
        <View style={styles.tags}>
          {company.tags.map(tag => (
            <CompanyTagPill key={tag.id} tag={tag} />
          ))}
        </View>
      )}

      <View style={styles.actions}>
        {card.canAsk && (
          <CardControl
            card={card}
            hoverType="opacity"
            hitSlop={6}
            onPress={() => card.ask('followUp')}
            style={[styles.action, {borderColor: Colors.BRAND_6}, resting]}
          >
            <DoubleQuotes size={14} color={Colors.BRAND_1} />
            <Text style={[styles.actionText, {color: Colors.BRAND_1}]}>追问</Text>
          </CardControl>
        )}
        {card.isOwner && (
          <CardControl
            card={card}
            hoverType="opacity"
            hitSlop={6}
            onPress={card.assignTags}
            style={[styles.action, {borderColor: Colors.BORDER_2}, resting]}
          >
            <LabelPlus size={14} color={Colors.TEXT_1} />
            <Text style={[styles.actionText, {color: Colors.TEXT_1}]}>标记为</Text>
            <ChevronRight size={12} color={Colors.TEXT_2} />
          </CardControl>
        )}
        <View style={styles.end}>
          <Grade priority={company.priority} />
          <CardControl
            card={card}
            aria-expanded={isExpanded}
            hoverType="opacity"
            hitSlop={10}
            onPress={toggle}
            style={[styles.more, resting]}
          >
            <Text style={[styles.actionText, {color: Colors.TEXT_1}]}>详情</Text>
            <Chevron size={14} color={Colors.TEXT_1} />
          </CardControl>
        </View>
      </View>
    </CardControl>
  );
}

const styles = StyleSheet.create({
  summary: {gap: ms(8), padding: ms(12)},
  heading: {flexDirection: 'row', alignItems: 'center', gap: ms(6), height: ms(22)},
  name: {flexShrink: 1, fontSize: ms(15), lineHeight: ms(22), fontWeight: '700'},
  domain: {flexShrink: 1, marginLeft: 'auto'},
  tags: {flexDirection: 'row', flexWrap: 'wrap', gap: ms(6)},
  // On the narrowest phones the grade goes below the buttons rather than being cut.
  actions: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: ms(6), marginTop: ms(2)},
  end: {flexDirection: 'row', alignItems: 'center', gap: ms(6), marginLeft: 'auto'},
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(4),
    height: ms(32),
    paddingHorizontal: ms(8),
    borderWidth: 1,
    borderRadius: ms(8),
  },
  resting: {opacity: 0.4},
  actionText: {fontSize: ms(13), lineHeight: ms(18), fontWeight: '500'},
  more: {flexDirection: 'row', alignItems: 'center', gap: ms(2), height: ms(32)},
});
