import type {LucideIcon} from 'lucide-react-native';
import BriefcaseBusiness from 'lucide-react-native/icons/briefcase-business';
import IdCard from 'lucide-react-native/icons/id-card';
import {memo} from 'react';
import {StyleSheet, Text, View, type AccessibilityActionEvent} from 'react-native';
import {useProspectCount} from '@/messages/cards/useProspectCount';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Building04, FileBlank, type Icon} from '@/ui/icons';
import {SwipeableItem} from '@/ui/controls/SwipeableItem';
import {font, ms} from '@/ui/tokens';
import type {Conversation} from '@/state/workspace/types';
import {ChatAvatar} from './ChatAvatar';
import {rowStyles} from './rowStyles';

export interface ChatRowActions {
  /** The row is being pressed, and its chat may be about to open. */
  onTouch: (chatId: number) => unknown;
  onOpen: (chat: Conversation) => void;
  onRename: (chat: Conversation) => void;
  onDelete: (chat: Conversation) => void;
  /** The chat's row was swiped open; the function closes it again. */
  onSwiped: (chat: Conversation, close: () => void) => void;
}

export interface ChatRowProps extends ChatRowActions {
  chat: Conversation;
  isSelected: boolean;
  canSwipe: boolean;
}

const ROW_ACTIONS = [
  {name: 'rename', label: '编辑名称'},
  {name: 'delete', label: '删除'},
];

/** One chat of the list. A swipe to the left uncovers what can be done with it. */
export const ChatRow = memo(function ChatRow({
  chat,
  isSelected,
  canSwipe,
  onTouch,
  onOpen,
  onRename,
  onDelete,
  onSwiped,
}: ChatRowProps) {
  const {Colors} = useThemeContext();
  const surface = isSelected ? Colors.BG_HOVER : Colors.BG_1;

  // Screen readers offer the two actions without a swipe.
  const handleAction = ({nativeEvent}: AccessibilityActionEvent) =>
    (nativeEvent.actionName === 'rename' ? onRename : onDelete)(chat);

  const row = (
    <GeneralPressable
      accessibilityActions={canSwipe ? ROW_ACTIONS : undefined}
      onAccessibilityAction={handleAction}
      aria-current={isSelected}
      onPressIn={() => onTouch(chat.id)}
      onPress={() => onOpen(chat)}
      hoverStyle={{backgroundColor: Colors.BG_HOVER}}
      hoverType="none"
      style={[rowStyles.row, {backgroundColor: surface}]}
    >
      <ChatAvatar name={chat.name} />
      <View style={rowStyles.texts}>
        <Text testID="chat-name" numberOfLines={1} style={[rowStyles.name, {color: Colors.TEXT_1}]}>
          {chat.name || chat.inquirer_name || 'Tessaly'}
        </Text>
        <ChatFacts chat={chat} />
      </View>
    </GeneralPressable>
  );
  if (!canSwipe) return row;
  return (
    <SwipeableItem
      actionWidth={ms(75)}
      enableGestureLock={false}
      onOpen={close => onSwiped(chat, close)}
      rightActionConfigs={[
        {label: '编辑名称', backgroundColor: Colors.CREDIT_BLUE, onPress: () => onRename(chat)},
        {label: '删除', backgroundColor: Colors.RED_DARK, onPress: () => onDelete(chat)},
      ]}
    >
      {row}
    </SwipeableItem>
  );
});

/** What the assistant found in the chat, and whom it is about. */
function ChatFacts({chat}: {chat: Conversation}) {
  const prospects = useProspectCount(chat);
  const reports = chat.report_count ?? 0;
  const {inquirer_company_name: company, inquirer_country: country} = chat;
  if (!prospects && !reports && !company && !country) return null;
  return (
    <View style={styles.facts}>
      {prospects !== '' && <Count icon={Building04} text={prospects} label="潜客" />}
      {reports !== 0 && <Count icon={FileBlank} text={String(reports)} label="报告" />}
      {!!company && <Fact icon={BriefcaseBusiness} text={company} />}
      {!!country && <Fact icon={IdCard} text={country} isShort />}
    </View>
  );
}

function Count({icon: CountIcon, text, label}: {icon: Icon; text: string; label: string}) {
  const {Colors} = useThemeContext();
  return (
    <View accessible aria-label={`${label} ${text}`} style={styles.count}>
      <CountIcon size={16} color={Colors.BRAND_1} />
      <Text style={[styles.countText, {color: Colors.BRAND_1}]}>{text}</Text>
    </View>
  );
}

interface FactProps {
  icon: LucideIcon;
  text: string;
  /** Stays whole as long as a neighbour can give way. */
  isShort?: boolean;
}

function Fact({icon: FactIcon, text, isShort = false}: FactProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.fact, isShort && styles.shortFact, {backgroundColor: Colors.BG_3}]}>
      <FactIcon size={12} color={Colors.TEXT_2} style={styles.factIcon} />
      <Text numberOfLines={1} style={[styles.factText, {color: Colors.TEXT_2}]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  facts: {flexDirection: 'row', alignItems: 'center', gap: ms(8), overflow: 'hidden'},
  count: {flexDirection: 'row', alignItems: 'center', gap: ms(2), flexShrink: 0},
  countText: {fontSize: font.xs, lineHeight: ms(18), fontWeight: '500', fontVariant: ['tabular-nums']},
  fact: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: ms(4),
    // By far the first to give way.
    flexShrink: 1_000_000,
    minWidth: ms(44),
    paddingHorizontal: ms(6),
    borderRadius: ms(4),
  },
  shortFact: {flexShrink: 1, maxWidth: '45%'},
  factIcon: {flexShrink: 0},
  factText: {flexShrink: 1, fontSize: font.xs, lineHeight: ms(20)},
});
