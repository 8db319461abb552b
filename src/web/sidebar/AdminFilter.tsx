import CalendarDays from 'lucide-react-native/icons/calendar-days';
import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {GeneralPressable} from '@/ui/GeneralPressable';

/** Which day's, or which user's, chats and files a platform administrator looks at. */
export function AdminFilter() {
  const {Colors} = useThemeContext();
  const date = useNavigationContext(workspace => workspace.adminDate);
  const userId = useNavigationContext(workspace => workspace.specificUserId);
  const setAdminDate = useNavigationContext(workspace => workspace.setAdminDate);
  const setSpecificUserId = useNavigationContext(workspace => workspace.setSpecificUserId);
  const [draft, setDraft] = useState<{date: string; userId: string}>();

  function apply() {
    if (!draft) return;
    setAdminDate(draft.date);
    setSpecificUserId(draft.userId.trim());
    setDraft(undefined);
  }

  const field = (name: 'date' | 'userId') => ({
    value: draft?.[name] ?? '',
    onChangeText: (text: string) => setDraft(now => now && {...now, [name]: text}),
    onSubmitEditing: apply,
    paddingVertical: 10,
  });

  return (
    <>
      <GeneralPressable
        aria-haspopup="dialog"
        onPress={() => setDraft({date, userId})}
        style={[styles.button, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
      >
        <View>
          <CalendarDays size={14} color={Colors.TEXT_2} />
        </View>
        <Text numberOfLines={1} style={[styles.text, {color: Colors.TEXT_1}]}>
          {userId ? `用户: ${userId}` : date}
        </Text>
      </GeneralPressable>
      <GeneralModal
        visible={draft !== undefined}
        onClose={() => setDraft(undefined)}
        width={320}
        title="管理员筛选"
        cancelText="取消"
        confirmText="确定"
        onConfirm={apply}
        formContent={
          <View style={styles.fields}>
            <GeneralInput placeholder="YYYY-MM-DD" autoFocus {...field('date')} />
            <GeneralInput placeholder="specific_user_id (optional)" {...field('userId')} />
          </View>
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    gap: 6,
    height: 32,
    minWidth: 120,
    marginLeft: 16,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: 8,
  },
  text: {flexShrink: 1, fontSize: 13, fontVariant: ['tabular-nums']},
  fields: {gap: 12},
});
