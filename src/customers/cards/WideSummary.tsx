import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {DoubleQuotes} from '@/ui/icons';
import {Divider} from '../Divider';
import {AddTagControl} from '../tags/AddTagControl';
import {CompanyTagPill} from '../tags/CompanyTagPill';
import {CompanyFactLine} from './CompanyFacts';
import {AddressRoom, CardControl, DomainLink, Grade, PASSED_BY, UnreadDot} from './summaryParts';
import {getCompanyTypeLabel} from './companyLabels';
import type {CompanyCard} from './useCompanyCard';

/** What a closed card says in a wide window: two lines, and for its owner a column to quote it. */
export function WideSummary({card}: {card: CompanyCard}) {
  const {Colors} = useThemeContext();
  const [isPointedAt, setIsPointedAt] = useState(false);
  return (
    <View
      style={[styles.summary, isPointedAt && {backgroundColor: Colors.BG_HOVER_NEW}]}
      onPointerEnter={() => setIsPointedAt(true)}
      onPointerLeave={() => setIsPointedAt(false)}
    >
      {/* The chevron does for a keyboard and a screen reader what the whole summary does for a pointer. */}
      <CardControl card={card} {...PASSED_BY} hoverType="none" onPress={card.toggle} style={styles.lines}>
        <NameLine card={card} />
        <FactLine card={card} />
      </CardControl>
      {card.isOwner && <QuoteColumn card={card} isPointedAt={isPointedAt && !card.selectionMode} />}
    </View>
  );
}

function NameLine({card}: {card: CompanyCard}) {
  const {Colors} = useThemeContext();
  const {company} = card;
  const type = getCompanyTypeLabel(company.prospect_type);
  return (
    <View style={styles.nameLine}>
      <UnreadDot company={company} />
      {type !== '' && (
        <Text
          numberOfLines={1}
          style={[styles.type, {backgroundColor: Colors.BRAND_10, color: Colors.BRAND_1}]}
        >
          {type}
        </Text>
      )}
      <View style={styles.named}>
        <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
          {company.display_name || '-'}
        </Text>
        <AddressRoom>
          <Divider />
          <DomainLink card={card} style={styles.yielding} />
        </AddressRoom>
        <Grade priority={company.priority} />
      </View>
    </View>
  );
}

function FactLine({card}: {card: CompanyCard}) {
  const {Colors} = useThemeContext();
  const {company, isExpanded} = card;
  const tags = (card.isOwner && company.tags) || [];
  const Chevron = isExpanded ? ChevronUp : ChevronDown;
  return (
    <View style={[styles.line, tags.length > 0 && styles.tagged]}>
      <View style={styles.said}>
        <View style={styles.facts}>
          <CompanyFactLine company={company} />
        </View>
        {tags.length > 0 && (
          <View style={styles.tags}>
            {tags.map(tag => (
              <View key={tag.id} style={styles.tag}>
                <CompanyTagPill tag={tag} />
              </View>
            ))}
          </View>
        )}
      </View>
      {card.isOwner && !card.selectionMode && (
        <>
          {tags.length === 0 && <Divider />}
          <AddTagControl hasTags={tags.length > 0} onPress={card.assignTags} />
        </>
      )}
      <CardControl
        card={card}
        aria-label={isExpanded ? '收起' : '展开'}
        aria-expanded={isExpanded}
        onPress={card.toggle}
        style={styles.chevron}
      >
        <Chevron size={16} color={Colors.TEXT_2} />
      </CardControl>
    </View>
  );
}

function QuoteColumn({card, isPointedAt}: {card: CompanyCard; isPointedAt: boolean}) {
  const {Colors} = useThemeContext();
  const [hasFocus, setHasFocus] = useState(false);
  const isOffered = isPointedAt || hasFocus;
  const color = isOffered ? Colors.BRAND_1 : Colors.TEXT_2;
  return (
    <View style={[styles.column, {borderColor: Colors.BORDER_1}]}>
      <CardControl
        card={card}
        aria-label="追问"
        onFocus={() => setHasFocus(true)}
        onBlur={() => setHasFocus(false)}
        onPress={() => {
          card.ask('followUp');
          card.markRead();
        }}
        style={[styles.quote, {borderColor: isOffered ? Colors.BRAND_6 : 'transparent'}]}
      >
        <DoubleQuotes size={isOffered ? 16 : 20} color={color} />
        {isOffered && <Text style={[styles.quoteText, {color}]}>追问</Text>}
      </CardControl>
    </View>
  );
}

const styles = StyleSheet.create({
  summary: {flexDirection: 'row'},
  lines: {flex: 1, gap: 6, paddingLeft: 16, paddingRight: 12, paddingVertical: 12},
  line: {flexDirection: 'row', alignItems: 'center', gap: 8},
  tagged: {alignItems: 'flex-start'},
  // Tags that have no room beside the facts stand below them: who has just given one looks for it.
  said: {flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', columnGap: 12, rowGap: 4},
  tags: {flexShrink: 1, minHeight: 24, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6},
  nameLine: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 2},
  // With less room than this the name could not be read, and goes below the type.
  named: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 168,
    height: 24,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  name: {flexShrink: 1, fontSize: 15, lineHeight: 24, fontWeight: '600'},
  type: {maxWidth: 160, paddingHorizontal: 6, borderRadius: 4, fontSize: 12, lineHeight: 20},
  yielding: {flexShrink: 1},
  // What does not fit drops out of sight whole: half a number would be another number.
  facts: {
    flexShrink: 1,
    height: 24,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 8,
    overflow: 'hidden',
  },
  tag: {maxWidth: 160},
  chevron: {
    width: 24,
    height: 24,
    marginLeft: 'auto',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
  },
  column: {width: 78, marginVertical: 12, alignItems: 'center', justifyContent: 'center', borderLeftWidth: 1},
  quote: {
    width: 62,
    height: 32,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    borderWidth: 1,
    borderRadius: 8,
  },
  quoteText: {fontSize: 13, lineHeight: 18, fontWeight: '500'},
});
