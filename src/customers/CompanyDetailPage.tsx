import {StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import type {CustomerPageProps} from './CustomerPage';
import {CustomerPageShell} from './CustomerPageShell';
import {CompanyBasicDetail} from './detail/CompanyBasicDetail';
import {HeldCompany} from './HeldCompany';
import {createOwnSelection} from './ownSelection';
import {useCustomerNavigation} from './useCustomerNavigation';

interface SelectedCompany {
  companyId: number;
  /** The chat whose analysis of it is shown. */
  chatId: number | null;
}

const useOwnSelection = createOwnSelection<SelectedCompany>();

/** What the page was opened for. Whoever opens it selects the company in the store first. */
function useOwnCompany(mobileNavigation: CustomerPageProps['mobileNavigation']) {
  const select = useCustomerContext(customers => customers.openCompanyDetailFromChat);
  const companyId = useCustomerContext(customers => customers.selectedCompanyId);
  const chatId = useCustomerContext(customers => customers.companyDetailChatId);
  return useOwnSelection({
    selected: companyId !== null && companyId > 0 ? {companyId, chatId} : null,
    select: selection => select(selection.companyId, selection.chatId),
    mobileNavigation,
  });
}

/** A company opened from the customer book. */
export const CompanyBasicDetailPage = (props: CustomerPageProps) => (
  <CompanyBasicDetailPageShell {...props} closeFallbackRoute={ROUTES.CUSTOMER} />
);

/** A company opened from a chat, with what that chat found out. */
export const CompanyBasicDetailPageInChat = (props: CustomerPageProps) => (
  <CompanyBasicDetailPageShell {...props} closeFallbackRoute={ROUTES.CHAT} />
);

function CompanyBasicDetailPageShell({
  mobileNavigation,
  closeFallbackRoute,
}: CustomerPageProps & {closeFallbackRoute: string}) {
  const own = useOwnCompany(mobileNavigation);
  const {openChat, leave} = useCustomerNavigation(mobileNavigation);
  const selectCompany = useCustomerContext(customers => customers.setSelectedCompanyId);
  const selectChat = useCustomerContext(customers => customers.setCompanyDetailChatId);
  const title = useCustomerContext(({companies}) => {
    const company = companies.find(({id}) => id === own?.companyId);
    return company?.display_name?.trim() || company?.domain?.trim() || '潜客详情';
  });

  function close() {
    selectCompany(null);
    leave(closeFallbackRoute);
  }

  if (!own) return <NotFound onClose={close} />;
  return (
    <CustomerPageShell title={title} onBack={close}>
      <HeldCompany key={own.companyId} companyId={own.companyId}>
        {company => (
          <CompanyBasicDetail
            company={company}
            selectedChatId={own.chatId}
            // The user can go on from the company to one of its chats.
            onOpenChatFactsTab={chatId => selectChat(Number(chatId))}
            onOpenChatComposer={openChat}
            mobileNavigation={mobileNavigation}
          />
        )}
      </HeldCompany>
    </CustomerPageShell>
  );
}

function NotFound({onClose}: {onClose: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.notFound, {backgroundColor: Colors.BG_1}]}>
      <GeneralPressable aria-label="返回" hitSlop={10} onPress={onClose}>
        <LeftReturn />
      </GeneralPressable>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>未找到潜客信息</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notFound: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12)},
  text: {fontSize: ms(14), lineHeight: ms(20)},
});
