import {Image} from 'expo-image';
import {useMemo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {
  filterValidCompanyChatLinks,
  getCompanyChatFileDisplayName,
  getCompanyChatLinkId,
} from '@/state/chat/companyChatLinks';
import type {ChatId} from '@/state/chat/types';
import {getLocalImageSource} from '@/core/images';
import {parseServerTime, twoDigits} from '@/core/time';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ChatCircle} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import type {CompanyChatLink, ProspectCompany} from '@/state/customers/types';
import {parseAiAnalysisFromAdditionalInfo} from './aiAnalysis';
import {AnalysisContent} from './AnalysisContent';
import {isValidSelectedChatId} from './chatScope';

export type CompanyReportFile = NonNullable<CompanyChatLink['files']>[number];

interface CompanyAnalysisProps {
  company: ProspectCompany;
  selectedChatId?: ChatId | null;
  onSelectChat?: (chatId: ChatId) => void;
  onOpenReport: (file: CompanyReportFile) => void;
}

const reportsOf = ({files}: CompanyChatLink): CompanyReportFile[] => (Array.isArray(files) ? files : []);

/** What one chat found out about the company; without a chat, the chats to choose from. */
export function CompanyAnalysis({company, selectedChatId, onSelectChat, onOpenReport}: CompanyAnalysisProps) {
  const {Colors} = useThemeContext();
  const links = useMemo(() => filterValidCompanyChatLinks(company.chats), [company.chats]);

  if (!isValidSelectedChatId(selectedChatId)) {
    return (
      <View style={styles.chats}>
        {links.map(link => (
          <ChatRow
            key={getCompanyChatLinkId(link)}
            link={link}
            onSelect={onSelectChat}
            onOpenReport={onOpenReport}
          />
        ))}
      </View>
    );
  }

  const link = links.find(other => String(getCompanyChatLinkId(other)) === String(selectedChatId));
  if (!link) return <Note text="未找到与该会话关联的潜客分析记录。" />;
  const reports = reportsOf(link);
  return (
    <View style={styles.scoped}>
      <Analysis link={link} />
      <View style={[styles.reports, {borderTopColor: Colors.BORDER_1}]}>
        <Text role="heading" style={[styles.heading, {color: Colors.TEXT_1}]}>
          相关报告
        </Text>
        {reports.length > 0 ? (
          <ReportCards files={reports} onOpen={onOpenReport} />
        ) : (
          <Note text="暂无相关报告。" />
        )}
      </View>
    </View>
  );
}

function Analysis({link}: {link: CompanyChatLink}) {
  const analysis = useMemo(
    () => parseAiAnalysisFromAdditionalInfo(link.additional_info),
    [link.additional_info],
  );
  return analysis ? <AnalysisContent analysis={analysis} /> : <Note text="暂无 AI 分析内容。" />;
}

export function getCreatedLabel(createdAt: string | null | undefined): string {
  const date = parseServerTime(createdAt ?? '');
  if (Number.isNaN(date.getTime())) return '创建于 -';
  const day = `${date.getMonth() + 1}-${date.getDate()}`;
  return `创建于 ${day} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

interface ChatRowProps {
  link: CompanyChatLink;
  onSelect?: (chatId: ChatId) => void;
  onOpenReport: (file: CompanyReportFile) => void;
}

function ChatRow({link, onSelect, onOpenReport}: ChatRowProps) {
  const {Colors} = useThemeContext();
  const reports = reportsOf(link);
  const chatId = getCompanyChatLinkId(link);
  return (
    <View style={[styles.chat, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
      <GeneralPressable onPress={() => chatId !== undefined && onSelect?.(chatId)} style={styles.chatHeading}>
        <View style={styles.chatName}>
          <ChatCircle size={14} />
          <Text numberOfLines={2} style={[styles.chatNameText, {color: Colors.TEXT_1}]}>
            {link.chat?.name}
          </Text>
        </View>
        <Text style={[styles.created, {color: Colors.TEXT_2}]}>{getCreatedLabel(link.chat?.created_at)}</Text>
      </GeneralPressable>
      {reports.length > 0 && (
        <View style={styles.chatReports}>
          <ReportCards files={reports} onOpen={onOpenReport} />
        </View>
      )}
    </View>
  );
}

interface ReportCardsProps {
  files: CompanyReportFile[];
  onOpen: (file: CompanyReportFile) => void;
}

function ReportCards({files, onOpen}: ReportCardsProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.reportCards}>
      {files.map(file => (
        <GeneralPressable
          key={file.id}
          onPress={() => onOpen(file)}
          style={[styles.report, {backgroundColor: Colors.BG_2}]}
        >
          <Image source={getLocalImageSource('customer/doc_type_3x.png')} style={styles.document} />
          <Text numberOfLines={3} style={[styles.reportName, {color: Colors.TEXT_1}]}>
            {getCompanyChatFileDisplayName(file)}
          </Text>
        </GeneralPressable>
      ))}
    </View>
  );
}

function Note({text}: {text: string}) {
  const {Colors} = useThemeContext();
  return <Text style={[styles.note, {color: Colors.TEXT_2}]}>{text}</Text>;
}

const styles = StyleSheet.create({
  chats: {gap: 12},
  chat: {borderWidth: 1, borderRadius: 12},
  chatHeading: {gap: 8, padding: 12, borderRadius: 12},
  chatName: {flexDirection: 'row', alignItems: 'center', gap: ms(6)},
  chatNameText: {flex: 1, fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
  created: {fontSize: ms(12), lineHeight: ms(16)},
  chatReports: {paddingHorizontal: 12, paddingBottom: 12},
  scoped: {gap: 16},
  reports: {gap: ms(12), paddingTop: 16, borderTopWidth: 1},
  heading: {fontSize: ms(16), lineHeight: ms(22), fontWeight: '600'},
  reportCards: {gap: 8},
  report: {flexDirection: 'row', alignItems: 'center', gap: ms(10), padding: 12, borderRadius: 12},
  document: {width: 24, height: 24},
  reportName: {flex: 1, fontSize: ms(11), lineHeight: ms(16)},
  note: {fontSize: ms(14), lineHeight: ms(20)},
});
