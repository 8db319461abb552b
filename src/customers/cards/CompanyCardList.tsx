import {memo, useCallback, useMemo, useState} from 'react';
import {StyleSheet, Text, View, type FlatList} from 'react-native';
import {idOf} from '@/core/ids';
import {keepsBarRoom, scrollBarRoom} from '@/device/views/scrollBar';
import {SteadyList} from '@/device/views/SteadyList';
import type {LoadPhase} from '@/core/loadPhase';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useIsGenerating} from '@/state/chat/useStreamState';
import {sortCompaniesByMode} from '@/state/customers/companySorting';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable, type GeneralPressableProps} from '@/ui/GeneralPressable';
import {ListAdd} from '@/ui/icons';
import type {EmptyNoteProps} from '@/ui/states/EmptyNote';
import {EmptyState} from '@/ui/states/EmptyState';
import {ms, palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useIsCompact} from '@/ui/useIsCompact';
import {BatchCompanyTagAddModal, type BatchCompanyTagAddModalProps} from '../tags/BatchCompanyTagAddModal';
import {CompanyTagAssignmentModal} from '../tags/CompanyTagAssignmentModal';
import {CompanyBasicCard} from './CompanyBasicCard';
import {CompanyGeneratingSkeletonCard} from './CompanyGeneratingSkeletonCard';
import {BatchToolbar, CompanyListToolbar} from './CompanyListToolbar';
import type {CompanyBasicCardProps, CompanyCardActions} from './useCompanyCard';
import {PASSED_BY} from './summaryParts';
import {useKeptOrder} from './useKeptOrder';
import {useSteadyRows} from './useSteadyRows';
import {useStableActions} from '@/ui/useStableActions';

const UNREAD_BAND = '#EBF7FF';
const SELECTED_BAND = '#E7F7F5';

export interface CompanyCardListProps extends CompanyCardActions {
  /** Tells this list from others that the user comes back to. */
  placeName: string;
  companies: ProspectCompany[];
  /** What is known of these companies. Until they are all there, the end of the list says so. */
  phase: LoadPhase;
  onRetry: () => unknown;
  /** What was searched and filtered for. When that changes, the list starts at its top again. */
  question?: string;
  /** How many there are to read, with those that a filter hides. */
  total?: number;
  /** Stands in the place of companies that are known not to be there. */
  emptyNote?: EmptyNoteProps;
  onBatchQuoteFollowUp?: (companies: ProspectCompany[]) => void;
  /** Ends the list with a button that asks for more. */
  onRequestMoreCustomers?: () => void;
  /** Batch mode, of `useBatchMode`. */
  selectionMode: boolean;
  onSelectionModeChange: (isOn: boolean) => void;
  /** Kept free below the last row for what lies over the list. */
  bottomSpace?: number;
}

/** Companies as cards, with their toolbar. Only the rows near the screen are drawn. */
export function CompanyCardList({
  placeName,
  companies,
  phase,
  onRetry,
  question = '',
  total,
  emptyNote = {text: "暂时还没发现潜客，快去'对话'中发掘吧。"},
  onOpenDetail,
  onQuoteFollowUp,
  onOpenChatComposer,
  onCustomizeEmail,
  onBatchQuoteFollowUp,
  onRequestMoreCustomers,
  selectionMode: isBatch,
  onSelectionModeChange: setBatch,
  bottomSpace = 0,
}: CompanyCardListProps) {
  const {bottom} = useInsets();
  const isCompact = useIsCompact();
  const isGenerating = useIsGenerating(useNavigationContext(workspace => workspace.selectedConversationId));
  const sortMode = useKeptOrder();
  const sorted = useMemo(() => sortCompaniesByMode(companies, sortMode), [companies, sortMode]);

  const rows = useSteadyRows(sorted, isBatch, `${sortMode} ${question}`);

  // Kept here and not in the cards, which come and go as the list scrolls.
  const [expandedIds, setExpandedIds] = useState<ReadonlySet<number>>(new Set());
  const [wasBatch, setWasBatch] = useState(isBatch);
  if (wasBatch !== isBatch) {
    setWasBatch(isBatch);
    setExpandedIds(new Set());
  }
  const [tagged, setTagged] = useState<{company: ProspectCompany; isOpen: boolean} | null>(null);
  const [isTaggingBatch, setIsTaggingBatch] = useState(false);

  const actions = useStableActions({
    onOpenDetail,
    onQuoteFollowUp,
    onOpenChatComposer,
    onCustomizeEmail,
    onToggle: (companyId: number) =>
      setExpandedIds(ids => {
        const next = new Set(ids);
        if (!next.delete(companyId)) next.add(companyId);
        return next;
      }),
    onAssignTags: (company: ProspectCompany) => setTagged({company, isOpen: true}),
  });
  const renderRow = useCallback(
    ({item}: {item: ProspectCompany}) => (
      <CompanyRow company={item} isExpanded={expandedIds.has(item.id)} selectionMode={isBatch} {...actions} />
    ),
    [expandedIds, isBatch, actions],
  );

  const hasRows = rows.length > 0;
  const state = <EmptyState phase={phase} {...emptyNote} onRetry={onRetry} />;
  const place = useListPlace<FlatList<ProspectCompany>>(placeName);
  return (
    <View style={styles.list}>
      {/* In a wide window the way out of batch mode is here, so it stays when a filter leaves no row. */}
      {(hasRows || (isBatch && !isCompact)) && (
        <View style={{paddingRight: scrollBarRoom()}}>
          {isBatch ? (
            <BatchToolbar
              companies={companies}
              phase={phase}
              onRetry={onRetry}
              question={question}
              total={total}
              onAddTags={() => setIsTaggingBatch(true)}
              onQuote={onBatchQuoteFollowUp}
              onEnd={isCompact ? undefined : () => setBatch(false)}
            />
          ) : (
            <CompanyListToolbar onStartBatch={() => setBatch(true)} />
          )}
        </View>
      )}
      <SteadyList
        ref={place.ref}
        question={`${sortMode} ${question}`}
        aria-label="潜客列表"
        style={keepsBarRoom()}
        data={rows}
        keyExtractor={idOf}
        renderItem={renderRow}
        initialNumToRender={isCompact ? 6 : 12}
        maxToRenderPerBatch={8}
        windowSize={isCompact ? 7 : 4}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, {paddingBottom: Math.max(bottomSpace, bottom) + ms(16)}]}
        ListEmptyComponent={isGenerating ? undefined : state}
        ListFooterComponent={
          isGenerating ? (
            <View style={styles.band}>
              <CompanyGeneratingSkeletonCard />
            </View>
          ) : !hasRows ? undefined : phase !== 'read' ? (
            state
          ) : onRequestMoreCustomers ? (
            <MoreButton onPress={onRequestMoreCustomers} />
          ) : undefined
        }
      />
      {tagged && (
        <CompanyTagAssignmentModal
          visible={tagged.isOpen}
          onClose={() => setTagged({...tagged, isOpen: false})}
          company={tagged.company}
        />
      )}
      <SelectionTagging visible={isTaggingBatch} onClose={() => setIsTaggingBatch(false)} />
    </View>
  );
}

/** Reads the selection itself: the list need not be drawn again at every tick. */
function SelectionTagging(props: Pick<BatchCompanyTagAddModalProps, 'visible' | 'onClose'>) {
  const selectedIds = useCustomerContext(customers => customers.selectedCompanyIds);
  return <BatchCompanyTagAddModal {...props} companyBasicIds={selectedIds} />;
}

const CompanyRow = memo(function CompanyRow({company, selectionMode, ...card}: CompanyBasicCardProps) {
  const toggle = useCustomerContext(customers => customers.toggleCompanySelected);
  const isSelected = useCustomerContext(
    customers => Boolean(selectionMode) && customers.isCompanySelected(company.id),
  );
  const band = isSelected ? SELECTED_BAND : company.is_read === true ? undefined : UNREAD_BAND;
  const choice: GeneralPressableProps = {
    role: 'checkbox',
    'aria-checked': isSelected,
    'aria-label': company.display_name || company.domain || '-',
    onPress: () => toggle(company.id),
  };
  return (
    <GeneralPressable
      {...(selectionMode ? choice : PASSED_BY)}
      hoverEnabled={selectionMode === true}
      hoverType="opacity"
      style={[styles.band, {backgroundColor: band}]}
    >
      <CompanyBasicCard {...card} company={company} selectionMode={selectionMode} />
    </GeneralPressable>
  );
});

function MoreButton({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      onPress={onPress}
      style={[styles.more, {backgroundColor: Colors.BG_1}]}
    >
      <ListAdd size={20} color={Colors.BRAND_1} />
      <Text style={[styles.moreText, {color: Colors.BRAND_1}]}>获取更多客户</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  list: {flex: 1},
  content: {flexGrow: 1, width: '100%', maxWidth: 1200, alignSelf: 'center', paddingHorizontal: ms(8)},
  band: {marginBottom: ms(4), padding: ms(4), borderRadius: ms(16)},
  more: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'center',
    gap: ms(8),
    height: ms(44),
    marginVertical: ms(12),
    paddingHorizontal: ms(20),
    borderRadius: ms(22),
    shadowColor: palette.black,
    shadowOffset: {width: 0, height: 2},
    shadowOpacity: 0.12,
    shadowRadius: 8,
    elevation: 3,
  },
  moreText: {fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
});
