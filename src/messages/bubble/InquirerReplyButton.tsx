import ArrowRight from 'lucide-react-native/icons/arrow-right';
import {ActivityIndicator, StyleSheet, Text} from 'react-native';
import {isPureWeb} from '@/core/platform';
import {showToast} from '@/core/toast';
import {markdownToPlainText} from '@/markdown/plainText';
import {MOBILE_NAVIGATOR} from '@/navigation/mobileRoutes';
import {useOpenInquiry} from '@/state/destinations/useOpenInquiry';
import {useChatContext} from '@/state/chat/ChatContext';
import type {ChatMessage} from '@/state/chat/types';
import {buyerOfAnswer} from '@/state/workspace/chats/answeredBuyer';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms, palette} from '@/ui/tokens';

interface InquirerReplyButtonProps {
  chatId: number;
  answer: ChatMessage;
}

/** Carries an answer into the reply box of the buyer for whom it was written. */
export function InquirerReplyButton({chatId, answer}: InquirerReplyButtonProps) {
  const {Colors} = useThemeContext();
  const workspace = useWorkspaceStore();
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const setAliTmInputMessage = useNavigationContext(workspace => workspace.setAliTmInputMessage);
  const [isOpening, openInquiry] = useOpenInquiry();
  const Icon = isOpening ? ActivityIndicator : ArrowRight;

  function handleInquirerReplyClick() {
    const {selectedConversation: chat, aliInquirers: listed} = workspace.getState();
    const messages = getMessages(chatId);
    const aliInquirerId = buyerOfAnswer(answer.id, {messages, chat, listed});
    if (!aliInquirerId) return showToast('未找到询盘人信息', 'error');
    if (isPureWeb()) return showToast('网页端不支持跳转阿里TM会话, 请使用桌面端或移动端', 'warning');
    // What he has pasted into a question, to have it polished, is not wanted beside the answer.
    const questions = messages.filter(({type}) => type === 'USER');
    const source = questions.map(({message}) => message).join('\n');
    // With the buyer's id: when the jump fails, the text must not turn up in another buyer's box.
    if (answer.message) setAliTmInputMessage(markdownToPlainText(answer.message), aliInquirerId, source);
    openInquiry(aliInquirerId, MOBILE_NAVIGATOR.ALI);
  }

  return (
    <GeneralPressable
      hitSlop={4}
      aria-busy={isOpening}
      onPress={handleInquirerReplyClick}
      style={[styles.button, {borderColor: Colors.BORDER_2}]}
    >
      <Icon size={ms(16)} color={Colors.ALI_1} />
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>填到客户对话框</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignSelf: 'flex-end',
    alignItems: 'center',
    gap: 6,
    minHeight: 36,
    marginBottom: 8,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 12,
    backgroundColor: palette.bg_1,
  },
  text: {fontSize: font.sm, lineHeight: ms(20)},
});
