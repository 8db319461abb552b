import {useMemo, type PropsWithChildren} from 'react';
import {Image, ScrollView, StyleSheet, Text, View} from 'react-native';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {isSameId} from '@/core/ids';
import {getLocalImageSource} from '@/core/images';
import {useTimeLabel} from '@/core/clock';
import {formatDesktopRelativeTimestamp} from '@/core/time';
import {useCustomerContext} from '@/state/customers/CustomerProvider';
import {ChatCardActionCard} from '@/messages/ChatCardActionCard';
import {CompanyBasicActionCard} from '@/messages/CompanyBasicActionCard';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {EmptyState, type EmptyStateProps} from '@/ui/states/EmptyState';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {LeftReturn} from '@/ui/icons';
import {font, ms, palette} from '@/ui/tokens';
import {getFileIcon, iconKeyOf} from '@/state/workspace/files/fileIcon';
import {MOBILE_NAVIGATOR} from '@/navigation/mobileRoutes';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';
import {
  collectChatCardActions,
  collectCompanyBasicActions,
  type CollectedChatCard,
  type CollectedCompanyBasic,
} from '@/state/chat/actions/messageActions';
import {getMessageReportStorageKey} from '@/state/chat/reportKeys';
import type {ChatMessage} from '@/state/chat/types';
import {useChatMessages} from '@/state/chat/messages/useChatMessages';
import {useShown} from '@/state/freshness/useShown';
import {DESTINATIONS} from '@/navigation/destinations';
import {useGoTo} from '@/navigation/useGoTo';
import {useOpenFile} from '@/state/destinations/useOpenFile';
import {useBackToChat, type ChatMenuProps} from './inquirer/useBackToChat';
import {MenuSection} from './MenuSection';

const allMessages = (messages: ChatMessage[]) => messages;

const resolveMidForFileKey = (messages: ChatMessage[], key: string) =>
  messages.find(message => getMessageReportStorageKey(message).trim() === key)?.id;

/** What the assistant has produced in the open chat: lists, analyses and files. */
export function MobileChatMenu(props: ChatMenuProps) {
  const {navigation} = props;
  const {Colors} = useThemeContext();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  // The store's own choice of files follows only chats that are opened from elsewhere.
  const allFiles = useNavigationContext(workspace => workspace.files);
  const files = useMemo(() => allFiles.filter(file => isSameId(file.chat_id, chatId)), [allFiles, chatId]);
  useShown('files');
  const phase = useNavigationContext(workspace => workspace.filesPhase);
  const onRetry = useNavigationContext(workspace => workspace.refreshFiles);
  const handleNavigateBack = useBackToChat(props);
  const showFile = useOpenFile(navigation);
  const goTo = useGoTo(navigation);
  const setSelectedChatCard = useCustomerContext(customers => customers.setSelectedChatCard);
  const openCompanyDetailFromChat = useCustomerContext(customers => customers.openCompanyDetailFromChat);
  const messages = useChatMessages(chatId, allMessages);
  const chatCards = useMemo(() => collectChatCardActions(messages), [messages]);
  const companies = useMemo(() => collectCompanyBasicActions(messages), [messages]);

  const openChatCard = ({chatId: cardChatId, card}: CollectedChatCard) => {
    setSelectedChatCard({chatCardId: card.id, chatId: cardChatId ?? chatId, name: card.title});
    goTo({...DESTINATIONS.prospectList, tab: MOBILE_NAVIGATOR.CUSTOMER});
  };

  const openCompany = ({chatId: companyChatId, companyBasic}: CollectedCompanyBasic) => {
    openCompanyDetailFromChat(companyBasic.id, companyChatId ?? chatId);
    goTo({...DESTINATIONS.companyInChat, tab: MOBILE_NAVIGATOR.CUSTOMER});
  };

  const handleOpenRelatedFile = (file: FileItem) => {
    const key = file.key.trim();
    if (!key) {
      showFile(file);
      return;
    }
    // The preview belongs to the chat: it would open under this page.
    handleNavigateBack();
    const mid = resolveMidForFileKey(messages, key);
    emitCrossPlatformEvent('chat:reportPreviewOpen', {
      chatId,
      ...(mid !== undefined && {mid}),
      reportKey: key,
      reportName: file.meta.file_name,
      isAsked: true,
    });
  };

  return (
    <View style={styles.screen}>
      <GeneralMobileHeader title="对话信息" backIcon={<LeftReturn />} onBackPress={handleNavigateBack} />
      <ScrollView contentContainerStyle={styles.content}>
        <Section title="潜客列表" emptyText="暂无潜客列表" isEmpty={chatCards.length === 0}>
          {chatCards.map(entry => (
            <ChatCardActionCard
              key={entry.card.id}
              card={entry.card}
              answerType={entry.answerType}
              backgroundColor={Colors.BG_1}
              onPress={() => openChatCard(entry)}
            />
          ))}
        </Section>
        <Section title="AI分析" emptyText="暂无 AI 分析" isEmpty={companies.length === 0}>
          {companies.map(entry => (
            <CompanyBasicActionCard
              key={entry.companyBasic.id}
              companyBasic={entry.companyBasic}
              backgroundColor={Colors.BG_1}
              onPress={() => openCompany(entry)}
            />
          ))}
        </Section>
        <Section title="文件" emptyText="暂未生成文件" isEmpty={files.length === 0} load={{phase, onRetry}}>
          {files.map(file => (
            <FileRow key={file.id} file={file} onPress={() => handleOpenRelatedFile(file)} />
          ))}
        </Section>
      </ScrollView>
    </View>
  );
}

interface SectionProps {
  title: string;
  emptyText: string;
  isEmpty: boolean;
  /** Where emptiness may only mean that the list has not come. */
  load?: Pick<EmptyStateProps, 'phase' | 'onRetry'>;
}

function Section({title, emptyText, isEmpty, load, children}: PropsWithChildren<SectionProps>) {
  const {Colors} = useThemeContext();
  if (isEmpty && load && load.phase !== 'read') {
    return (
      <MenuSection title={title}>
        <EmptyState {...load} text={emptyText} />
      </MenuSection>
    );
  }
  return (
    <MenuSection title={title} gap={ms(8)}>
      {isEmpty ? <Text style={[styles.empty, {color: Colors.TEXT_3}]}>{emptyText}</Text> : children}
    </MenuSection>
  );
}

function FileRow({file, onPress}: {file: FileItem; onPress: () => void}) {
  const {Colors} = useThemeContext();
  const changedAt = useTimeLabel(() => formatDesktopRelativeTimestamp(file.created_at));
  return (
    <GeneralPressable onPress={onPress} style={[styles.file, {backgroundColor: Colors.BG_1}]}>
      <Image source={getLocalImageSource(getFileIcon(iconKeyOf(file)))} style={styles.fileIcon} />
      <View style={styles.fileTexts}>
        <Text numberOfLines={1} style={[styles.fileName, {color: Colors.TEXT_1}]}>
          {file.meta.file_name || `文件 ${file.id}`}
        </Text>
        <Text style={[styles.fileTime, {color: Colors.TEXT_2}]}>{changedAt}</Text>
      </View>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_2},
  content: {gap: ms(24), paddingHorizontal: ms(16), paddingTop: ms(16), paddingBottom: ms(48)},
  empty: {fontSize: font.sm, lineHeight: ms(20)},
  file: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(12),
    minHeight: ms(64),
    paddingHorizontal: ms(12),
    paddingVertical: ms(10),
    borderRadius: ms(12),
  },
  fileIcon: {width: ms(32), height: ms(32), resizeMode: 'contain'},
  fileTexts: {flex: 1, minWidth: 0, gap: ms(2)},
  fileName: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
  fileTime: {fontSize: font.xs, lineHeight: ms(18)},
});
