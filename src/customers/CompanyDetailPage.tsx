import {useEffect, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {ChatId} from '@/state/chat/types';
import {ROUTES} from '@/core/constants';
import {takeAnswer} from '@/core/takeAnswer';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {ms} from '@/ui/tokens';
import type {CustomerPageProps} from './CustomerPage';
import {CustomerPageShell} from './CustomerPageShell';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {CompanyBasicDetail} from './detail/CompanyBasicDetail';
import {createOwnSelection} from './ownSelection';
import {useCustomerNavigation} from './useCustomerNavigation';

interface SelectedCompany {
  companyId: number;
  /** The chat that the last company opened from a chat belongs to. */
  chatId: number | null;
}

const useOwnCompany = createOwnSelection<SelectedCompany>();

/** A company opened from the customer book. */
export function CompanyBasicDetailPage({mobileNavigation}: CustomerPageProps) {
  return (
    <CompanyBasicDetailPageShell mobileNavigation={mobileNavigation} closeFallbackRoute={ROUTES.CUSTOMER} />
  );
}

/** A company opened from a chat, with what that chat found out. */
export function CompanyBasicDetailPageInChat({mobileNavigation}: CustomerPageProps) {
  return (
    <CompanyBasicDetailPageShell
      mobileNavigation={mobileNavigation}
      isInChat
      closeFallbackRoute={ROUTES.CHAT}
    />
  );
}

interface CompanyBasicDetailPageShellProps extends CustomerPageProps {
  isInChat?: boolean;
  closeFallbackRoute: string;
}

/** Whoever opens the page selects the company in the store first. */
function CompanyBasicDetailPageShell({
  mobileNavigation,
  isInChat = false,
  closeFallbackRoute,
}: CompanyBasicDetailPageShellProps) {
  const {openChat, leave} = useCustomerNavigation(mobileNavigation);
  const selectCompany = useCustomerContext(customers => customers.setSelectedCompanyId);
  const selectChat = useCustomerContext(customers => customers.setCompanyDetailChatId);
  const companyId = useCustomerContext(customers => customers.selectedCompanyId);
  const storedChatId = useCustomerContext(customers => customers.companyDetailChatId);
  const own = useOwnCompany({
    selected: companyId !== null && companyId > 0 ? {companyId, chatId: storedChatId} : null,
    select(selection) {
      selectCompany(selection.companyId);
      selectChat(selection.chatId);
    },
    mobileNavigation,
  });
  const company = useCustomerContext(({companies}) => companies.find(({id}) => id === own?.companyId));

  const isMissing = useIsMissing(company ? undefined : own?.companyId);

  // The user can go on from the company to one of its other chats.
  const openedInChat = isInChat ? own?.chatId : null;
  const [chatScope, setChatScope] = useState<ChatId | null>(openedInChat ?? null);
  const [openedFrom, setOpenedFrom] = useState(own);
  if (own !== openedFrom) {
    setOpenedFrom(own);
    if (openedInChat) setChatScope(openedInChat);
  }

  function close() {
    selectCompany(null);
    if (isInChat) selectChat(null);
    leave(closeFallbackRoute);
  }

  if (!own) return <NotFound onClose={close} />;
  if (!company) return isMissing ? <NotFound /> : <Loading onBack={close} />;
  return (
    <CustomerPageShell
      title={company.display_name?.trim() || company.domain?.trim() || '潜客详情'}
      onBack={close}
    >
      <CompanyBasicDetail
        company={company}
        selectedChatId={chatScope}
        onOpenChatFactsTab={setChatScope}
        onOpenChatComposer={openChat}
        mobileNavigation={mobileNavigation}
      />
    </CustomerPageShell>
  );
}

/** Whether the server was asked for the company, too, and did not give it. */
function useIsMissing(companyId: number | undefined): boolean {
  const refreshSpecificCompany = useCustomerContext(customers => customers.refreshSpecificCompany);
  const [missingId, setMissingId] = useState<number | null>(null);
  useEffect(() => {
    if (companyId === undefined) return undefined;
    return takeAnswer(refreshSpecificCompany(companyId), company => {
      if (!company) setMissingId(companyId);
    });
  }, [companyId, refreshSpecificCompany]);
  return missingId === companyId;
}

function Loading({onBack}: {onBack: () => void}) {
  return (
    <CustomerPageShell title="潜客详情" onBack={onBack}>
      <LoadingComponent isModal={false} />
    </CustomerPageShell>
  );
}

function NotFound({onClose}: {onClose?: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.notFound, {backgroundColor: Colors.BG_1}]}>
      {onClose && (
        <GeneralPressable aria-label="返回" hitSlop={10} onPress={onClose}>
          <LeftReturn />
        </GeneralPressable>
      )}
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>未找到潜客信息</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notFound: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: ms(12)},
  text: {fontSize: ms(14), lineHeight: ms(20)},
});
