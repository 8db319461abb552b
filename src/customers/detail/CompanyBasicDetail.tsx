import {useEffect, useState, type ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View, type ScrollViewInstance} from 'react-native';
import {printedWhole} from '@/device/repairs/printing';
import {TendataRecordAction} from '@/messages/TendataRecordAction';
import type {MobileNavigation} from '@/navigation/navigate';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import type {ChatId} from '@/state/chat/types';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ChatComposerRequest, ProspectCompany} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {CompanyActions} from '../CompanyActions';
import {CompanyContacts} from '../contacts/CompanyContacts';
import {AddTagControl} from '../tags/AddTagControl';
import {CompanyTagAssignmentModal} from '../tags/CompanyTagAssignmentModal';
import {CompanyTagPill} from '../tags/CompanyTagPill';
import {useIsOwner} from '../useIsOwner';
import {isValidSelectedChatId} from './chatScope';
import {CompanyActionBar} from './CompanyActionBar';
import {CompanyAnalysis} from './CompanyAnalysis';
import {CompanyOverview} from './CompanyOverview';
import {CompanyReportSheet} from './CompanyReportSheet';
import {CompanyToolbar} from './CompanyToolbar';
import type {CompanyReportFile} from './ReportCards';

const PRESETS = {
  followUp: '',
  research: '请帮我对以上公司进行一次全面的背景调查',
  letter: '请帮我针对以上公司定制对应的开发信',
  similar: '请帮我寻找与以上公司类似的潜在客户',
  contacts: '请帮我挖掘该公司的关键联系人',
};

interface CompanyBasicDetailProps {
  company: ProspectCompany;
  /** Shows what this chat found out, and sends questions there. */
  selectedChatId?: ChatId | null;
  onOpenChatFactsTab?: (chatId: ChatId) => void;
  /** Without it a report opens in a sheet. */
  onOpenReportPreviewTab?: (file: CompanyReportFile) => void;
  onOpenChatComposer?: (request: ChatComposerRequest) => void;
  /** These four serve their buttons where no composer can be opened. */
  onAskFollowUp?: () => void;
  onOpenDeepResearch?: () => void;
  onCustomizeEmail?: () => void;
  onFindSimilar?: () => void;
  mobileNavigation?: MobileNavigation | null;
}

/** All that is known about one company. */
export function CompanyBasicDetail({
  company: given,
  selectedChatId,
  onOpenChatFactsTab,
  onOpenReportPreviewTab,
  onOpenChatComposer,
  onAskFollowUp,
  onOpenDeepResearch,
  onCustomizeEmail,
  onFindSimilar,
  mobileNavigation = null,
}: CompanyBasicDetailProps) {
  const {Colors} = useThemeContext();
  const company = useCustomerContext(({companies}) => companies.find(({id}) => id === given.id)) ?? given;
  const isOwner = useIsOwner(company);
  const [isTagging, setIsTagging] = useState(false);
  const [previewed, setPreviewed] = useState<CompanyReportFile | null>(null);
  const isCompact = useIsCompact();
  const isChatRoute = useSimpleNavigation(
    ({currentRoutePath: path}) => path.includes('chat') && !path.includes('ali'),
  );
  const hasScope = isValidSelectedChatId(selectedChatId);
  useFreshCompany(given.id);
  useReadMark(company);

  const ownHandlers = {
    followUp: onAskFollowUp,
    research: onOpenDeepResearch,
    letter: onCustomizeEmail,
    similar: onFindSimilar,
  };

  function ask(request: keyof typeof PRESETS) {
    onOpenChatComposer?.({
      quotes: [buildCompanyBasicQuote(company)],
      presetMessage: PRESETS[request],
      targetConversationId: hasScope ? selectedChatId : undefined,
      forceNewChat: !hasScope,
    });
  }

  const actions = isOwner && (
    <CompanyActions
      followUpText={isChatRoute ? '追问' : hasScope ? '去原对话追问' : '在新对话追问'}
      onAsk={onOpenChatComposer ? ask : request => ownHandlers[request]?.()}
      onAssignTags={() => setIsTagging(true)}
    />
  );

  const place = useListPlace<ScrollViewInstance>(`company ${company.id} ${selectedChatId ?? ''}`);
  return (
    <View style={[styles.view, {backgroundColor: Colors.BG_1}]}>
      {!isCompact && <CompanyToolbar name={company.display_name || '-'}>{actions}</CompanyToolbar>}
      <ScrollView
        {...printedWhole}
        ref={place.ref}
        style={styles.scroller}
        contentContainerStyle={[styles.content, isCompact && styles.aboveBar]}
      >
        {(isOwner || !!company.tags?.length) && (
          <View style={styles.tags}>
            <Text style={[styles.tagsLabel, {color: Colors.TEXT_2}]}>标签</Text>
            {company.tags?.map(tag => (
              <CompanyTagPill key={tag.id} tag={tag} />
            ))}
            {isOwner && <AddTagControl hasTags={!!company.tags?.length} onPress={() => setIsTagging(true)} />}
          </View>
        )}

        <Heading text="公司概况" />
        <CompanyOverview company={company} />

        <Text role="heading" style={[styles.smallHeading, {color: Colors.TEXT_1}]}>
          联系人
        </Text>
        <CompanyContacts
          company={company}
          isOwner={isOwner}
          surfaceBackground={Colors.BG_2}
          background={Colors.BG_1}
          onMineContacts={() => ask('contacts')}
        />

        {!!company.trade_record?.length && (
          <Section heading="海关贸易记录">
            <TendataRecordAction record={company.trade_record} />
          </Section>
        )}
        <Section heading="AI 分析">
          <CompanyAnalysis
            company={company}
            selectedChatId={selectedChatId}
            onSelectChat={onOpenChatFactsTab}
            onOpenReport={onOpenReportPreviewTab ?? setPreviewed}
          />
        </Section>
      </ScrollView>

      {isCompact && <CompanyActionBar>{actions}</CompanyActionBar>}
      <CompanyTagAssignmentModal visible={isTagging} onClose={() => setIsTagging(false)} company={company} />
      <CompanyReportSheet
        file={previewed}
        onClose={() => setPreviewed(null)}
        mobileNavigation={mobileNavigation}
      />
    </View>
  );
}

/** The list may be old, or lack the company. */
function useFreshCompany(companyId: number) {
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  useEffect(() => {
    if (Number.isFinite(companyId) && companyId > 0) void refreshSpecificCompany(companyId);
  }, [companyId, refreshSpecificCompany]);
}

/** Whoever comes from a chat has not opened the company's card. */
function useReadMark({id, is_read}: ProspectCompany) {
  const markCompanyAsRead = useCustomerContext(customers => customers.markCompanyAsRead);
  useEffect(() => {
    if (is_read !== true) void markCompanyAsRead(id);
  }, [id, is_read, markCompanyAsRead]);
}

function Heading({text}: {text: string}) {
  const {Colors} = useThemeContext();
  return (
    <Text role="heading" style={[styles.heading, {color: Colors.TEXT_1}]}>
      {text}
    </Text>
  );
}

function Section({heading, children}: {heading: string; children: ReactNode}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.section, {borderTopColor: Colors.BORDER_1}]}>
      <Heading text={heading} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  view: {flex: 1},
  scroller: {flex: 1},
  content: {gap: ms(16), padding: ms(16)},
  aboveBar: {paddingBottom: 72},
  tags: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: ms(8)},
  tagsLabel: {fontSize: ms(13), lineHeight: ms(20)},
  heading: {fontSize: ms(22), lineHeight: ms(30), fontWeight: '600'},
  smallHeading: {fontSize: ms(16), lineHeight: ms(22), fontWeight: '600', marginTop: ms(8)},
  section: {gap: ms(16), marginTop: ms(8), paddingTop: ms(20), borderTopWidth: 1},
});
