import {useMemo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {filterValidCompanyChatLinks, getCompanyChatLinkId} from '@/state/chat/companyChatLinks';
import type {ChatId} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import type {CompanyChatLink, ProspectCompany} from '@/state/customers/types';
import {parseAiAnalysisFromAdditionalInfo} from './aiAnalysis';
import {AnalysisContent} from './AnalysisContent';
import {CompactChatRow, WideChatRow} from './chatRows';
import {isValidSelectedChatId} from './chatScope';
import {ReportCards, type CompanyReportFile} from './ReportCards';

const NO_ANALYSIS = '暂无 AI 分析内容。';

interface CompanyAnalysisProps {
  company: ProspectCompany;
  selectedChatId?: ChatId | null;
  onSelectChat?: (chatId: ChatId) => void;
  onOpenReport: (file: CompanyReportFile) => void;
}

/** What one chat found out about the company; without a chat, the chats to choose from. */
export function CompanyAnalysis({company, selectedChatId, onSelectChat, onOpenReport}: CompanyAnalysisProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const links = useMemo(() => filterValidCompanyChatLinks(company.chats), [company.chats]);

  if (!isValidSelectedChatId(selectedChatId)) {
    if (links.length === 0) return <Note text={NO_ANALYSIS} />;
    const ChatRow = isCompact ? CompactChatRow : WideChatRow;
    return (
      <View style={styles.chats}>
        {links.map(link => {
          const chatId = getCompanyChatLinkId(link);
          const select = () => chatId !== undefined && onSelectChat?.(chatId);
          return <ChatRow key={chatId} link={link} onSelect={select} onOpenReport={onOpenReport} />;
        })}
      </View>
    );
  }

  const link = links.find(other => String(getCompanyChatLinkId(other)) === String(selectedChatId));
  const own = link?.files ?? [];
  const keys = new Set(own.map(({key}) => key));
  const others = links.flatMap(({files}) => files ?? []).filter(({key}) => !keys.has(key));
  const cards = {uprightSize: isCompact ? undefined : {width: 160}, onOpen: onOpenReport};
  return (
    <View style={styles.scoped}>
      {link ? <Analysis link={link} /> : <Note text="未找到与该会话关联的潜客分析记录。" />}
      <View style={[styles.reports, {borderTopColor: Colors.BORDER_1}]}>
        <Text role="heading" style={[styles.heading, {color: Colors.TEXT_1}]}>
          相关报告
        </Text>
        {own.length > 0 && <ReportCards files={own} {...cards} />}
        {others.length > 0 && <Note text="来自其他对话" />}
        {others.length > 0 && <ReportCards files={others} {...cards} />}
        {own.length + others.length === 0 && <Note text="暂无相关报告。" />}
      </View>
    </View>
  );
}

function Analysis({link}: {link: CompanyChatLink}) {
  const analysis = useMemo(
    () => parseAiAnalysisFromAdditionalInfo(link.additional_info),
    [link.additional_info],
  );
  return analysis ? <AnalysisContent analysis={analysis} /> : <Note text={NO_ANALYSIS} />;
}

function Note({text}: {text: string}) {
  const {Colors} = useThemeContext();
  return <Text style={[styles.note, {color: Colors.TEXT_2}]}>{text}</Text>;
}

const styles = StyleSheet.create({
  chats: {gap: 12},
  scoped: {gap: 16},
  reports: {gap: ms(12), paddingTop: 16, borderTopWidth: 1},
  heading: {fontSize: ms(16), lineHeight: ms(22), fontWeight: '600'},
  note: {fontSize: ms(14), lineHeight: ms(20)},
});
