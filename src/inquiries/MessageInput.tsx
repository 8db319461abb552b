import ArrowUp from 'lucide-react-native/icons/arrow-up';
import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import Plus from 'lucide-react-native/icons/plus';
import X from 'lucide-react-native/icons/x';
import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {AttachmentMenu} from '@/chat/composer/AttachmentMenu';
import {ComposerTextInput} from '@/chat/composer/ComposerTextInput';
import {keepFocus} from '@/device/repairs/keepFocus';
import {QuoteChip} from '@/messages/QuoteChip';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {ms, palette} from '@/ui/tokens';
import {useReply} from './conversation/useReply';

/** The keyboard has come up by then. */
const KEYBOARD_MS = 500;

/** Where the seller writes to the buyer. */
export function MessageInput({onScrollToBottom}: {onScrollToBottom?: () => void}) {
  const {Colors} = useThemeContext();
  const sendAliImage = useNavigationContext(workspace => workspace.sendAliImage);
  const {field, text, next, exchange, canSend, handleChangeText, handleKeyPress, handleSendMessage} =
    useReply();
  const [isPanelOpen, setIsPanelOpen] = useState(false);
  const Toggle = isPanelOpen ? X : Plus;

  // The store has told the user.
  const handleUploadImage = () =>
    void sendAliImage().catch(error => console.error('[MessageInput] Failed to upload image:', error));

  return (
    <View style={[styles.box, {borderColor: Colors.BORDER_2}]}>
      {next !== undefined && (
        <View {...keepFocus} style={styles.next}>
          <QuoteChip icon={ArrowUpDown} text={`换回：${next}`} label={`换回 ${next}`} onPress={exchange} />
        </View>
      )}
      <View style={styles.row}>
        <IconButton
          size={ms(36)}
          aria-label={isPanelOpen ? '收起附件菜单' : '添加附件'}
          aria-expanded={isPanelOpen}
          hitSlop={4}
          onPress={() => setIsPanelOpen(!isPanelOpen)}
          style={[styles.button, styles.outlined, {borderColor: Colors.BORDER_2}]}
        >
          <Toggle size={ms(20)} color={Colors.TEXT_1} />
        </IconButton>
        <ComposerTextInput
          ref={field}
          text={text}
          label="输入消息"
          placeholder="请在此输入消息"
          maxHeight={120}
          onChangeText={handleChangeText}
          onKeyPress={handleKeyPress}
          onFocus={() => setTimeout(() => onScrollToBottom?.(), KEYBOARD_MS)}
        />
        <View {...keepFocus}>
          <IconButton
            size={ms(36)}
            aria-label="发送"
            hoverType="opacity"
            hitSlop={4}
            disabled={!canSend}
            disabledOpecity={0.3}
            onPress={handleSendMessage}
            style={[styles.button, {backgroundColor: Colors.ALI_1}]}
          >
            <ArrowUp size={ms(20)} strokeWidth={2.5} color={palette.white} />
          </IconButton>
        </View>
      </View>
      {isPanelOpen && <AttachmentMenu sources={['gallery']} onSelect={handleUploadImage} />}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    gap: ms(10),
    marginHorizontal: ms(12),
    padding: ms(10),
    borderWidth: 1,
    borderRadius: 16,
    backgroundColor: palette.bg_1,
    boxShadow: '0 4px 20px rgba(15, 17, 21, 0.06)',
  },
  next: {flexDirection: 'row'},
  row: {flexDirection: 'row', alignItems: 'flex-end', gap: ms(10)},
  button: {marginBottom: 1},
  outlined: {borderWidth: 1},
});
