import {ChevronDown, ChevronRight, ChevronUp} from 'lucide-react-native';
import {memo, type ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {openAddress} from '@/device/openAddress';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable, type GeneralPressableProps} from '@/ui/GeneralPressable';
import {DoubleQuotes, Ellipse4, LabelPlus, RightTopCircle} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {CompanyFacts} from './CompanyFacts';
import {getPriorityGrade} from './companyLabels';
import {CompanyContacts} from '../contacts/CompanyContacts';
import {CompanyTagPill} from '../tags/CompanyTagPill';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {TickBox} from '../TickBox';
import type {ChatComposerRequest, ProspectCompany} from '@/state/customers/types';
import {useIsOwner} from '../useIsOwner';

export interface CompanyCardActions {
  onOpenDetail?: (company: ProspectCompany) => void;
  onOpenChatComposer?: (request: ChatComposerRequest) => void;
  /** Serves "追问" where no composer can be opened. */
  onQuoteFollowUp?: (company: ProspectCompany) => void;
}

export interface CompanyBasicCardProps extends CompanyCardActions {
  company: ProspectCompany;
  /** In batch mode the row around the card takes every touch. */
  selectionMode?: boolean;
  isExpanded: boolean;
  onToggle: (companyId: number) => void;
  onAssignTags: (company: ProspectCompany) => void;
}

/** One company in a list: whom it fits, what it does and whom to ask. Opened, it shows the people. */
export const CompanyBasicCard = memo(function CompanyBasicCard({
  company,
  selectionMode = false,
  isExpanded,
  onToggle,
  onAssignTags,
  onOpenDetail,
  onOpenChatComposer,
  onQuoteFollowUp,
}: CompanyBasicCardProps) {
  const {Colors} = useThemeContext();
  const markCompanyAsRead = useCustomerContext(customers => customers.markCompanyAsRead);
  const isOwner = useIsOwner(company);
  const isUnread = company.is_read !== true;
  const {domain} = company;
  const Touchable = selectionMode ? Untouchable : GeneralPressable;

  function toggle() {
    onToggle(company.id);
    if (isUnread) void markCompanyAsRead(company.id);
  }
  const quote = (presetMessage: string) =>
    onOpenChatComposer?.({quotes: [buildCompanyBasicQuote(company)], presetMessage, forceNewChat: true});
  const followUp = () => (onOpenChatComposer ? quote('') : onQuoteFollowUp?.(company));

  return (
    <View style={styles.row}>
      {selectionMode && <SelectionBox companyId={company.id} />}
      <View style={[styles.card, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
        {/* Screen readers get at the controls inside; "详情" does for them what the whole summary does for a finger. */}
        <Touchable role="none" accessible={false} tabIndex={-1} onPress={toggle} style={styles.summary}>
          <View style={styles.heading}>
            {isUnread && (
              <View role="img" aria-label="未读">
                <Ellipse4 />
              </View>
            )}
            <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
              {company.display_name || '-'}
            </Text>
            <Touchable
              role={domain ? 'link' : 'none'}
              hoverType="opacity"
              hitSlop={12}
              onPress={() => domain && void openAddress(`https://${domain}`)}
              style={styles.domainBox}
            >
              <Text
                numberOfLines={1}
                style={[styles.domain, {color: Colors.TEXT_2}, !!domain && styles.underlined]}
              >
                {domain || '-'}
              </Text>
            </Touchable>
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
            <Touchable
              hoverType="opacity"
              hitSlop={6}
              onPress={followUp}
              style={[styles.action, {borderColor: Colors.BRAND_6}]}
            >
              <DoubleQuotes size={14} color={Colors.BRAND_1} />
              <Text style={[styles.actionText, {color: Colors.BRAND_1}]}>追问</Text>
            </Touchable>
            <Touchable
              hoverType="opacity"
              hitSlop={6}
              onPress={() => onAssignTags(company)}
              style={[styles.action, {borderColor: Colors.BORDER_2}]}
            >
              <LabelPlus size={14} color={Colors.TEXT_1} />
              <Text style={[styles.actionText, {color: Colors.TEXT_1}]}>标记为</Text>
              <ChevronRight size={12} color={Colors.TEXT_2} />
            </Touchable>
            <View style={styles.end}>
              <Grade priority={company.priority} />
              <Touchable
                aria-expanded={isExpanded}
                hoverType="opacity"
                hitSlop={10}
                onPress={toggle}
                style={styles.more}
              >
                <Text style={[styles.actionText, {color: Colors.TEXT_1}]}>详情</Text>
                {isExpanded ? (
                  <ChevronUp size={14} color={Colors.TEXT_1} />
                ) : (
                  <ChevronDown size={14} color={Colors.TEXT_1} />
                )}
              </Touchable>
            </View>
          </View>
        </Touchable>

        {isExpanded && (
          <View style={[styles.details, {backgroundColor: Colors.BG_2}]}>
            <Text role="heading" style={[styles.sectionTitle, {color: Colors.TEXT_1}]}>
              关键联系人
            </Text>
            <CompanyContacts
              company={company}
              isOwner={isOwner}
              surfaceBackground={Colors.BG_1}
              background={Colors.BG_2}
              onMineContacts={() => quote('请帮我挖掘该公司的关键联系人')}
            />
            <GeneralPressable
              hoverType="opacity"
              hitSlop={12}
              onPress={() => onOpenDetail?.(company)}
              style={styles.openDetail}
            >
              <RightTopCircle size={16} />
              <Text style={[styles.actionText, {color: Colors.TEXT_1}]}>详情信息</Text>
            </GeneralPressable>
          </View>
        )}
      </View>
    </View>
  );
});

/** Looks like a control but lets every touch through to the row. */
function Untouchable({style, children}: GeneralPressableProps) {
  return <View style={style}>{children as ReactNode}</View>;
}

function SelectionBox({companyId}: {companyId: number}) {
  const isSelected = useCustomerContext(customers => customers.isCompanySelected(companyId));
  return (
    <View style={styles.box}>
      <TickBox isTicked={isSelected} />
    </View>
  );
}

function Grade({priority}: Pick<ProspectCompany, 'priority'>) {
  const {Colors} = useThemeContext();
  const grade = getPriorityGrade(priority);
  if (!grade) return null;
  return <Text style={[styles.grade, {color: Colors[grade.color]}]}>{grade.label}</Text>;
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: ms(8)},
  box: {width: ms(20), alignItems: 'center'},
  card: {flex: 1, borderWidth: 1, borderRadius: ms(12), overflow: 'hidden'},
  summary: {gap: ms(8), padding: ms(12)},
  heading: {flexDirection: 'row', alignItems: 'center', gap: ms(6)},
  // The name takes what it needs first; the address gets by with the rest and stands whole on the next page.
  name: {flexShrink: 0, maxWidth: '80%', fontSize: ms(15), lineHeight: ms(22), fontWeight: '700'},
  domainBox: {flexShrink: 1, marginLeft: 'auto'},
  domain: {fontSize: ms(12), lineHeight: ms(18)},
  underlined: {textDecorationLine: 'underline'},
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
  actionText: {fontSize: ms(13), lineHeight: ms(18), fontWeight: '500'},
  grade: {fontSize: ms(13), lineHeight: ms(18), fontWeight: '700'},
  more: {flexDirection: 'row', alignItems: 'center', gap: ms(2), height: ms(32)},
  details: {gap: ms(10), padding: ms(12)},
  sectionTitle: {fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
  openDetail: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-end',
    gap: ms(6),
    minHeight: ms(28),
  },
});
