import CircleArrowRight from 'lucide-react-native/icons/circle-arrow-right';
import {StyleSheet, Text, View} from 'react-native';
import {formatShortTimestamp} from '@/core/time';
import type {CompanyChatLink} from '@/state/customers/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ChatCircle} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {ReportCards, type CompanyReportFile} from './ReportCards';

interface ChatRowProps {
  link: CompanyChatLink;
  onSelect: () => void;
  onOpenReport: (file: CompanyReportFile) => void;
}

/** A chat that found the company, with its reports below it. */
export function CompactChatRow({link, onSelect, onOpenReport}: ChatRowProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.chat, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}>
      <GeneralPressable onPress={onSelect} style={styles.heading}>
        <ChatName link={link} />
      </GeneralPressable>
      {!!link.files?.length && (
        <View style={styles.below}>
          <ReportCards files={link.files} onOpen={onOpenReport} />
        </View>
      )}
    </View>
  );
}

/** The same with its reports beside it. The arrow does for a keyboard what the whole row does for a pointer. */
export function WideChatRow({link, onSelect, onOpenReport}: ChatRowProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      role="none"
      accessible={false}
      tabIndex={-1}
      onPress={onSelect}
      style={[styles.wideChat, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
    >
      <View style={styles.wrapping}>
        <View style={styles.wideName}>
          <ChatName link={link} />
        </View>
        {!!link.files?.length && (
          <View style={styles.beside}>
            <ReportCards files={link.files} uprightSize={{width: 127, height: 104}} onOpen={onOpenReport} />
          </View>
        )}
      </View>
      <GeneralPressable aria-label="查看 AI 分析" onPress={onSelect} style={styles.arrow}>
        <CircleArrowRight size={20} strokeWidth={1.5} color={Colors.TEXT_2} />
      </GeneralPressable>
    </GeneralPressable>
  );
}

function ChatName({link: {chat}}: Pick<ChatRowProps, 'link'>) {
  const {Colors} = useThemeContext();
  return (
    <>
      <View style={styles.name}>
        <ChatCircle size={14} />
        <Text numberOfLines={2} style={[styles.nameText, {color: Colors.TEXT_1}]}>
          {chat?.name}
        </Text>
      </View>
      <Text style={[styles.created, {color: Colors.TEXT_2}]}>
        创建于 {formatShortTimestamp(chat?.created_at) ?? '-'}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  chat: {borderWidth: 1, borderRadius: 12},
  heading: {gap: 8, padding: 12, borderRadius: 12},
  below: {paddingHorizontal: 12, paddingBottom: 12},
  wideChat: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 12,
    borderWidth: 1,
    borderRadius: 12,
  },
  // In a narrow panel the reports go below the name.
  wrapping: {flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12},
  wideName: {flexGrow: 1, flexShrink: 1, flexBasis: 140, gap: 8},
  beside: {flexShrink: 1, maxWidth: 262},
  arrow: {width: 32, height: 32, alignItems: 'center', justifyContent: 'center', borderRadius: 16},
  name: {flexDirection: 'row', alignItems: 'center', gap: ms(6)},
  nameText: {flex: 1, fontSize: ms(14), lineHeight: ms(20), fontWeight: '600'},
  created: {fontSize: ms(12), lineHeight: ms(16)},
});
