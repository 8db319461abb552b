import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import type {ChatId} from '@/state/chat/types';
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
  /** The chat that the last company opened from a chat belongs to. */
  chatId: number | null;
}

const useOwnSelection = createOwnSelection<SelectedCompany>();

/** What the page was opened for. Whoever opens it selects the company in the store first. */
function useOwnCompany(mobileNavigation: CustomerPageProps['mobileNavigation']) {
  const selectCompany = useCustomerContext(customers => customers.setSelectedCompanyId);
  const selectChat = useCustomerContext(customers => customers.setCompanyDetailChatId);
  const companyId = useCustomerContext(customers => customers.selectedCompanyId);
  const chatId = useCustomerContext(customers => customers.companyDetailChatId);
  return useOwnSelection({
    selected: companyId !== null && companyId > 0 ? {companyId, chatId} : null,
    select(selection) {
      selectCompany(selection.companyId);
      selectChat(selection.chatId);
    },
    mobileNavigation,
  });
}

/** A company opened from the customer book. */
export function CompanyBasicDetailPage({mobileNavigation}: CustomerPageProps) {
  const own = useOwnCompany(mobileNavigation);
  return (
    <CompanyBasicDetailPageShell
      key={own?.companyId}
      companyId={own?.companyId}
      mobileNavigation={mobileNavigation}
      closeFallbackRoute={ROUTES.CUSTOMER}
    />
  );
}

/** A company opened from a chat, with what that chat found out. */
export function CompanyBasicDetailPageInChat({mobileNavigation}: CustomerPageProps) {
  const own = useOwnCompany(mobileNavigation);
  const selectChat = useCustomerContext(customers => customers.setCompanyDetailChatId);
  return (
    <CompanyBasicDetailPageShell
      key={own?.companyId}
      companyId={own?.companyId}
      initialSelectedChatId={own?.chatId ?? undefined}
      onClearChatScope={() => selectChat(null)}
      mobileNavigation={mobileNavigation}
      closeFallbackRoute={ROUTES.CHAT}
    />
  );
}

interface CompanyBasicDetailPageShellProps extends CustomerPageProps {
  companyId: number | undefined;
  initialSelectedChatId?: ChatId;
  onClearChatScope?: () => void;
  closeFallbackRoute: string;
}

function CompanyBasicDetailPageShell({
  companyId,
  initialSelectedChatId,
  onClearChatScope,
  mobileNavigation,
  closeFallbackRoute,
}: CompanyBasicDetailPageShellProps) {
  const {openChat, leave} = useCustomerNavigation(mobileNavigation);
  const selectCompany = useCustomerContext(customers => customers.setSelectedCompanyId);
  const title = useCustomerContext(({companies}) => {
    const company = companies.find(({id}) => id === companyId);
    return company?.display_name?.trim() || company?.domain?.trim() || '潜客详情';
  });

  // The user can go on from the company to one of its chats.
  const [selectedChatId, setSelectedChatId] = useState(initialSelectedChatId);
  const [openedInChat, setOpenedInChat] = useState(initialSelectedChatId);
  if (initialSelectedChatId !== openedInChat) {
    setOpenedInChat(initialSelectedChatId);
    setSelectedChatId(initialSelectedChatId ?? selectedChatId);
  }

  function close() {
    selectCompany(null);
    onClearChatScope?.();
    leave(closeFallbackRoute);
  }

  if (companyId === undefined) return <NotFound onClose={close} />;
  return (
    <CustomerPageShell title={title} onBack={close}>
      <HeldCompany companyId={companyId}>
        {company => (
          <CompanyBasicDetail
            company={company}
            selectedChatId={selectedChatId}
            onOpenChatFactsTab={setSelectedChatId}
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
