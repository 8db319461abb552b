import {useEffect, useMemo, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {buildCompanyBasicQuote} from '@/state/chat/composerQuotes';
import {useAuthContext} from '@/core/session/AuthProvider';
import {ViewedMemberFilter} from '@/org/ViewedMemberFilter';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Label} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useTabBarRoom} from '@/ui/useTabBarRoom';
import type {MobileNavigation} from '@/navigation/navigate';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {CompanyCardList} from './cards/CompanyCardList';
import {CustomerPageShell} from './CustomerPageShell';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {CustomerProspectTagBar} from './tags/CustomerProspectTagBar';
import {filterCompaniesByTagId, filterCompaniesByUserId, isOrgAdminUser} from './tags/tagRules';
import {useScopedProspectTags} from './tags/useScopedProspectTags';
import type {ProspectCompany} from '@/state/customers/types';
import {BottomBar} from '@/navigation/BottomBar';
import {ROUTES} from '@/core/constants';
import {useCustomerNavigation} from './useCustomerNavigation';

export interface CustomerPageProps {
  mobileNavigation?: MobileNavigation | null;
}

/** Every company that the assistant found for the user. */
export function CustomerPage({mobileNavigation}: CustomerPageProps) {
  const {openChat, openCompany, openTagManagement} = useCustomerNavigation(mobileNavigation);
  const setSelectedCompanyId = useCustomerContext(customers => customers.setSelectedCompanyId);
  const tabBar = useTabBarRoom();
  const [selectionMode, setSelectionMode] = useState(false);
  const isOrgAdmin = useNavigationContext(({userInfo}) => isOrgAdminUser(userInfo));
  const viewedMember = useNavigationContext(workspace => workspace.selectedOrgMemberUserId);
  const canManageTags = !isOrgAdmin || viewedMember === null;
  const tags = useScopedProspectTags(useCustomerContext(customers => customers.tags));
  const [filterTagId, setFilterTagId] = useState<number | null>(null);
  if (filterTagId !== null && !tags.some(({id}) => id === filterTagId)) setFilterTagId(null);

  useFirstLoad();
  const memberCompanies = useMemberCompanies(isOrgAdmin, viewedMember);
  const companies = useMemo(
    () => filterCompaniesByTagId(memberCompanies, filterTagId),
    [memberCompanies, filterTagId],
  );

  const quote = (chosen: ProspectCompany[]) =>
    openChat({quotes: chosen.map(buildCompanyBasicQuote), forceNewChat: true});

  return (
    <CustomerPageShell
      title="潜客列表"
      selectionMode={selectionMode}
      onEndBatch={() => setSelectionMode(false)}
      rightActions={canManageTags && <ManageTagsButton onPress={openTagManagement} />}
    >
      <CustomerProspectTagBar
        tags={tags}
        activeFilterTagId={filterTagId}
        onSelectFilter={setFilterTagId}
        leadingSlot={isOrgAdmin && <MemberFilter />}
      />
      <CompanyCardList
        companies={companies}
        selectionMode={selectionMode}
        onSelectionModeChange={setSelectionMode}
        onOpenDetail={({id}) => {
          setSelectedCompanyId(id);
          openCompany();
        }}
        onOpenChatComposer={openChat}
        onQuoteFollowUp={company => quote([company])}
        onBatchQuoteFollowUp={quote}
        bottomSpace={tabBar.height}
      />
      <BottomBar route={ROUTES.CUSTOMER} />
    </CustomerPageShell>
  );
}

/** What the page needs when it is opened. Later loads come with the press on its tab and with the app's events. */
function useFirstLoad() {
  const setSelectedChatCard = useCustomerContext(customers => customers.setSelectedChatCard);
  const refreshCompanies = useCustomerContext(customers => customers.refreshCompanies);
  const refreshTags = useCustomerContext(customers => customers.refreshTags);
  useEffect(() => {
    setSelectedChatCard(null);
    void refreshCompanies();
    void refreshTags();
  }, [setSelectedChatCard, refreshCompanies, refreshTags]);
}

/** An organisation's administrator gets everybody's companies and looks at one member's at a time. */
function useMemberCompanies(isOrgAdmin: boolean, viewedMember: string | null): ProspectCompany[] {
  const companies = useCustomerContext(customers => customers.companies);
  const userId = useAuthContext(auth => auth.authData?.userId);
  return useMemo(
    () => (isOrgAdmin ? filterCompaniesByUserId(companies, viewedMember ?? userId) : companies),
    [companies, isOrgAdmin, viewedMember, userId],
  );
}

function MemberFilter() {
  return (
    <View style={styles.memberFilter}>
      <ViewedMemberFilter placeholder="查看其他成员潜客" />
    </View>
  );
}

function ManageTagsButton({onPress}: {onPress: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      hoverType="opacity"
      hitSlop={6}
      onPress={onPress}
      style={[styles.manage, {borderColor: Colors.BORDER_1}]}
    >
      <Label size={20} />
      <Text style={[styles.manageText, {color: Colors.TEXT_1}]}>管理标签</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  memberFilter: {minWidth: 180, maxWidth: 240, flexGrow: 1},
  manage: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(4),
    height: ms(36),
    paddingHorizontal: ms(10),
    borderWidth: 1,
    borderRadius: ms(10),
  },
  manageText: {fontSize: ms(14), lineHeight: ms(20)},
});
