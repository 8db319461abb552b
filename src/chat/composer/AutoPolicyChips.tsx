import X from 'lucide-react-native/icons/x';
import {memo} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useToast} from '@/core/toast';
import type {ContactsPolicy} from '@/state/workspace/chats/conversationRequests';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Contact} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useContactsPolicy} from '@/state/workspace/chats/useContactsPolicy';
import {IconButton} from '@/ui/controls/IconButton';

const OUTCOMES: Record<ContactsPolicy, string> = {approve: '·自动扣费', reject: '·保持关闭'};

export const AutoPolicyChips = memo(function AutoPolicyChips({policies}: {policies: ContactsPolicy[]}) {
  const {Colors} = useThemeContext();
  const resetPolicy = useResetPolicy();
  return (
    <View style={styles.row}>
      {policies.map(policy => (
        <View
          key={policy}
          style={[styles.chip, {backgroundColor: policy === 'approve' ? Colors.YELLOW_2 : Colors.BG_3}]}
        >
          <Contact size={ms(14)} color={Colors.TEXT_1} />
          <Text numberOfLines={1} style={[styles.text, {color: Colors.TEXT_1}]}>
            关键联系人
            <Text style={{color: Colors.TEXT_2}}>{OUTCOMES[policy]}</Text>
          </Text>
          <IconButton
            size={ms(28)}
            hoverType="opacity"
            hitSlop={8}
            aria-label={`取消关键联系人${OUTCOMES[policy].slice(1)}`}
            onPress={() => void resetPolicy()}
          >
            <View style={[styles.closeMark, {backgroundColor: Colors.BORDER_2}]}>
              <X size={10} color={Colors.TEXT_1} />
            </View>
          </IconButton>
        </View>
      ))}
    </View>
  );
});

/** From now on the chat asks again. */
function useResetPolicy() {
  const {showError} = useToast();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const setPolicy = useContactsPolicy();

  return async () => {
    if (chatId && !isAdmin && !(await setPolicy(chatId))) showError('重置联系人自动审批偏好失败，请重试');
  };
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', flexWrap: 'wrap', gap: 8, flexShrink: 1},
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: ms(28),
    paddingLeft: 8,
    borderRadius: ms(14),
  },
  text: {fontSize: ms(12), lineHeight: ms(16), flexShrink: 1},
  closeMark: {width: 16, height: 16, borderRadius: 8, alignItems: 'center', justifyContent: 'center'},
});
