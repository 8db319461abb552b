import {useEffect, useMemo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {BottomBar} from '@/navigation/BottomBar';
import type {MobileNavigation} from '@/navigation/navigate';
import {useKeptState} from '@/navigation/place/useKeptState';
import {ViewedMemberFilter} from '@/org/ViewedMemberFilter';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import type {ProspectCompany} from '@/state/customers/types';
import {useShown} from '@/state/freshness/useShown';
import {companyTab} from '@/state/chat/panel/panelTabs';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {dayOfStaff, isOrgAdminUser} from '@/state/workspace/roles';
import {useOwnerInView} from '@/state/workspace/rowsInView';
import {useTabBarRoom} from '@/ui/layout/useTabBarRoom';
import {OfflineLine} from '@/ui/states/OfflineLine';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {CompanyCardList} from './cards/CompanyCardList';
import {useBatchMode} from './cards/useBatchMode';
import {CustomerPageShell} from './CustomerPageShell';
import {NarrowListFrame} from './panel/NarrowListFrame';
import {WideListFrame} from './panel/WideListFrame';
import {useOpenTabsAgain} from './panel/useOpenTabsAgain';
import {CustomerProspectTagBar} from './tags/CustomerProspectTagBar';
import {CustomerTagManageModal} from './tags/CustomerTagManageModal';
import {ManageTagsButton} from './tags/ManageTagsButton';
import {filterCompaniesByTagId, filterCompaniesByUserId} from './tags/tagRules';
import {useScopedProspectTags} from './tags/useScopedProspectTags';
import {useCustomerNavigation} from './useCustomerNavigation';
import {useWholeBook} from './useWholeBook';

export interface CustomerPageProps {
  mobileNavigation?: MobileNavigation | null;
}

/** Every company that the assistant found for the user. */
export function CustomerPage({mobileNavigation}: CustomerPageProps) {
  const {openChat, openCompany, openTagManagement} = useCustomerNavigation(mobileNavigation);
  const setSelectedCompanyId = useCustomerContext(customers => customers.setSelectedCompanyId);
  const isCompact = useIsPageCompact();
  const viewedMember = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const panel = useOpenTabsAgain(`beside customers ${viewedMember}`);
  const [isManagingTags, setIsManagingTags] = useState(false);
  const tabBar = useTabBarRoom();
  const batch = useBatchMode();
  const isOrgAdmin = useNavigationContext(({userInfo}) => isOrgAdminUser(userInfo));
  // The platform's staff get everybody's tags, and change none.
  const isStaff = useNavigationContext(workspace => workspace.isAdmin);
  const day = useNavigationContext(dayOfStaff);
  const canManageTags = !isStaff && (!isOrgAdmin || viewedMember === null);
  const tags = useScopedProspectTags(useCustomerContext(customers => customers.tags));
  const [wantedTagId, setFilterTagId] = useKeptState<number | null>('tag of customers', null);
  // The tags may still be on their way, or one may be gone.
  const filterTagId = tags.some(({id}) => id === wantedTagId) ? wantedTagId : null;
  const areTagsRead = useCustomerContext(customers => customers.tagsPhase === 'read');

  useFirstLoad();
  const phase = useCustomerContext(customers => customers.companiesPhase);
  const taggedPhase = useWholeBook(filterTagId);
  const total = useCustomerContext(customers => customers.companiesTotal);
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const memberCompanies = useMemberCompanies();
  const companies = useMemo(
    () => filterCompaniesByTagId(memberCompanies, filterTagId),
    [memberCompanies, filterTagId],
  );

  const quote = (chosen: ProspectCompany[], isSelection = true) =>
    openChat({quotes: chosen.map(buildCompanyBasicQuote), isSelection, forceNewChat: true});

  function openDetail(company: ProspectCompany) {
    if (!isCompact) return panel.getState().openTab(companyTab(company));
    setSelectedCompanyId(company.id);
    openCompany();
  }

  const list = (
    <>
      <CustomerProspectTagBar
        tags={tags}
        activeFilterTagId={filterTagId}
        onSelectFilter={setFilterTagId}
        leadingSlot={isOrgAdmin && <MemberFilter />}
        showManageButton={canManageTags}
        onPressManage={() => setIsManagingTags(true)}
      />
      <CompanyCardList
        placeName="customers"
        companies={companies}
        phase={filterTagId === null ? phase : taggedPhase}
        onRetry={() => refreshCompanies()}
        question={`${viewedMember} ${areTagsRead ? filterTagId : wantedTagId}`}
        total={total}
        {...(isStaff && {emptyNote: {text: `${day}暂无潜客`}})}
        {...(viewedMember !== null && {emptyNote: {text: '该成员还没有潜客。'}})}
        {...(filterTagId !== null && {
          emptyNote: {
            text: '没有潜客带有这个标签。',
            action: {text: '显示全部潜客', onPress: () => setFilterTagId(null)},
          },
        })}
        {...batch}
        onOpenDetail={openDetail}
        onOpenChatComposer={openChat}
        onQuoteFollowUp={company => quote([company], false)}
        onBatchQuoteFollowUp={quote}
        bottomSpace={tabBar.height}
      />
      <OfflineLine above={isCompact ? tabBar.height : 0} />
    </>
  );

  return isCompact ? (
    <NarrowListFrame store={panel} onOpenChatComposer={openChat}>
      <CustomerPageShell
        title="潜客列表"
        selectionMode={batch.selectionMode}
        onEndBatch={() => batch.onSelectionModeChange(false)}
        rightActions={canManageTags && <ManageTagsButton onPress={openTagManagement} />}
      >
        {list}
        <BottomBar route={ROUTES.CUSTOMER} />
      </CustomerPageShell>
    </NarrowListFrame>
  ) : (
    <WideListFrame store={panel} onOpenChatComposer={openChat}>
      {list}
      {canManageTags && (
        <CustomerTagManageModal visible={isManagingTags} onClose={() => setIsManagingTags(false)} />
      )}
    </WideListFrame>
  );
}

/** What the page needs when it is opened. Later loads come with the press on its tab and with the app's events. */
function useFirstLoad() {
  useShown('tags');
  useShown('wholeBook');
  const setSelectedChatCard = useCustomerContext(customers => customers.setSelectedChatCard);
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);
  useEffect(() => {
    setSelectedChatCard(null);
    void refreshCompanies();
    void refreshTags();
  }, [setSelectedChatCard, refreshCompanies, refreshTags]);
}

function useMemberCompanies(): ProspectCompany[] {
  const companies = useCustomerContext(customers => customers.companies);
  const owner = useOwnerInView();
  const clearSelection = useCustomerContext(customers => customers.clearSelectedCompanies);
  // What was picked among one member's companies is out of sight among the next one's.
  useEffect(() => clearSelection, [owner, clearSelection]);
  return useMemo(() => filterCompaniesByUserId(companies, owner), [companies, owner]);
}

function MemberFilter() {
  return (
    <View style={styles.memberFilter}>
      <ViewedMemberFilter placeholder="查看其他成员潜客" />
    </View>
  );
}

const styles = StyleSheet.create({
  memberFilter: {minWidth: 180, maxWidth: 240, flexGrow: 1},
});
