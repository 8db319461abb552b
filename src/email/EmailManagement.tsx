import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import Plus from 'lucide-react-native/icons/plus';
import Trash2 from 'lucide-react-native/icons/trash';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import type {EmailAccount} from '@/api/email';
import {failureText} from '@/core/request/failureText';
import {showDialog} from '@/device/dialog';
import {useEmailContext} from '@/state/email/EmailProvider';
import {useShown} from '@/state/freshness/useShown';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms, palette} from '@/ui/tokens';
import {EmptyState} from '@/ui/states/EmptyState';
import {useInsets} from '@/ui/useInsets';
import {AddMailboxSheet} from './accounts/AddMailboxSheet';
import {MAX_MAILBOXES, useMailboxForm} from './accounts/useMailboxForm';
import {unbindingQuestion, useUnbinding} from './accounts/useUnbinding';
import {MailAvatar} from './MailAvatar';
import {MAIL_BLUE, MAIL_BLUE_TINT, MAIL_RED} from './mailColors';
import type {MailScreenProps} from './mailNavigation';

/** Adds and removes the user's mailboxes. */
export function EmailManagement({navigation}: MailScreenProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const accounts = useEmailContext(email => email.emailAccounts);
  const phase = useEmailContext(email => email.accountsPhase);
  const refreshAccounts = useEmailContext(email => email.refreshEmailAccounts);
  useShown('mailboxes');
  const form = useMailboxForm({
    added: () => showDialog('成功', '邮箱已添加'),
    failed: error => showDialog('错误', `添加失败: ${failureText(error)}`),
  });
  const {isUnbinding, unbind} = useUnbinding({
    removed: () => showDialog('成功', '邮箱已解绑'),
    failed: error => showDialog('错误', `解绑失败: Error: ${failureText(error)}`),
  });

  function startAdding() {
    if (accounts.length < MAX_MAILBOXES) form.open();
    else showDialog('无法添加', `最多只能绑定 ${MAX_MAILBOXES} 个邮箱账号`, [{text: '知道了'}]);
  }
  const handleDeleteAccount = (account: EmailAccount) =>
    showDialog('解绑邮箱', unbindingQuestion(account), [
      {text: '取消', style: 'cancel'},
      {text: '解绑', style: 'destructive', onPress: () => void unbind(account)},
    ]);

  return (
    <View style={[styles.screen, {backgroundColor: Colors.BG_2}]}>
      <GeneralMobileHeader
        title="邮件管理"
        backIcon={<ChevronLeft size={ms(24)} color={Colors.TEXT_1} />}
        minHeight={ms(45)}
        onBackPress={() => navigation?.goBack()}
      />
      <ScrollView contentContainerStyle={[styles.content, {paddingBottom: bottom + 16}]}>
        <Text role="heading" style={[styles.section, {color: Colors.TEXT_2}]}>
          {phase === 'read' ? `已添加的邮箱 (${accounts.length}/${MAX_MAILBOXES})` : '已添加的邮箱'}
        </Text>
        <View style={styles.card}>
          {phase !== 'read' && accounts.length === 0 && (
            <EmptyState phase={phase} text="" onRetry={refreshAccounts} />
          )}
          {accounts.map(account => (
            <View key={account.id} style={[styles.row, styles.divided, {borderColor: Colors.BORDER_1}]}>
              <MailAvatar name={account.email} size={40} />
              <Text numberOfLines={2} style={[styles.text, {color: Colors.TEXT_1}]}>
                {account.email}
              </Text>
              <GeneralPressable
                aria-label={`解绑 ${account.email}`}
                disabled={isUnbinding}
                onPress={() => handleDeleteAccount(account)}
                style={styles.disc}
              >
                <Trash2 size={20} color={MAIL_RED} />
              </GeneralPressable>
            </View>
          ))}
          <GeneralPressable onPress={startAdding} style={styles.row}>
            <View style={[styles.disc, {backgroundColor: MAIL_BLUE_TINT}]}>
              <Plus size={20} color={MAIL_BLUE} />
            </View>
            <Text style={[styles.text, {color: MAIL_BLUE}]}>添加邮箱</Text>
          </GeneralPressable>
        </View>
      </ScrollView>
      <AddMailboxSheet form={form} />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {flex: 1},
  content: {gap: 8, padding: 16},
  section: {paddingHorizontal: 4, fontSize: 13, lineHeight: 20},
  card: {borderRadius: 16, overflow: 'hidden', backgroundColor: palette.bg_1},
  row: {flexDirection: 'row', alignItems: 'center', gap: 12, padding: 12},
  divided: {borderBottomWidth: StyleSheet.hairlineWidth},
  text: {flex: 1, minWidth: 0, fontSize: 15, lineHeight: 20},
  disc: {width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center'},
});
