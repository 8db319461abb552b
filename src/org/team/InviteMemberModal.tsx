import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {showToast} from '@/core/toast';
import {BLANK_FORM, contactError, readEmail, readPhone} from '@/state/login/contact';
import {useOrgContext} from '@/state/org/OrgProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {Button} from '../parts/buttons';
import {Line} from '../parts/Line';
import {useTellRefusal} from '../parts/useTellRefusal';
import {DialogHeader, MemberDialog} from './MemberDialog';

const CHANNELS = [
  {
    label: '邮箱地址',
    hint: '通过邮箱邀请成员加入您的企业',
    input: {type: 'normal', placeholder: '请输入邮箱地址', keyboardType: 'email-address', autoFocus: true},
    method: 'email',
    contactOf: (email: string) => ({email: readEmail(email)}),
  },
  {
    label: '手机号码',
    hint: '通过手机号邀请成员加入您的企业',
    input: {type: 'phone', placeholder: '请输入手机号码', keyboardType: 'phone-pad'},
    method: 'phone',
    contactOf: (number: string) => ({phone: `86${readPhone(number)}`}),
  },
] as const;

interface InviteMemberModalProps {
  visible: boolean;
  orgId: number;
  onClose: () => void;
  /** After each invitation. The dialog stays open for the next one. */
  onSuccess: () => void;
}

export function InviteMemberModal({visible, ...form}: InviteMemberModalProps) {
  return (
    <MemberDialog label="邀请成员" visible={visible} onClose={form.onClose}>
      <InvitationForm {...form} />
    </MemberDialog>
  );
}

function InvitationForm({onClose, ...shared}: Omit<InviteMemberModalProps, 'visible'>) {
  const [, inTurn] = useOneAtATime();
  return (
    <>
      <DialogHeader onClose={onClose}>
        <Line role="heading" size={16} isBold>
          邀请新成员
        </Line>
      </DialogHeader>
      <View style={styles.channels}>
        {CHANNELS.map(channel => (
          <Channel key={channel.label} {...shared} channel={channel} inTurn={inTurn} />
        ))}
      </View>
    </>
  );
}

interface ChannelProps extends Pick<InviteMemberModalProps, 'orgId' | 'onSuccess'> {
  channel: (typeof CHANNELS)[number];
  /** One invitation at a time, whichever its channel. */
  inTurn: (invite: () => Promise<void>) => Promise<void>;
}

function Channel({channel: {label, hint, input, method, contactOf}, orgId, onSuccess, inTurn}: ChannelProps) {
  const {Colors} = useThemeContext();
  const tellRefusal = useTellRefusal();
  const inviteUser = useOrgContext(org => org.inviteOrganizationUser);
  const [text, setText] = useState('');
  const [isSending, setIsSending] = useState(false);

  async function invite() {
    if (!text.trim()) return showToast(input.placeholder, 'error');
    const problem = contactError(method, {...BLANK_FORM, email: text, phone: text});
    if (problem) return showToast(problem, 'error');
    setIsSending(true);
    const result = await inviteUser(orgId, {...contactOf(text), user_role: 'member'});
    if (result.success) {
      showToast('邀请已发送', 'success');
      setText('');
      onSuccess();
    } else await tellRefusal(result, '邀请失败，请稍后重试');
    setIsSending(false);
  }
  const send = () => void inTurn(invite);

  return (
    <View>
      <Line isBold>{label}</Line>
      <Line size={12} isMuted>
        {hint}
      </Line>
      <View style={styles.entry}>
        <GeneralInput
          {...input}
          flex
          paddingVertical={12}
          autoCorrect={false}
          blurOnSubmit={false}
          readOnly={isSending}
          value={text}
          onChangeText={setText}
          onSubmitEditing={send}
        />
        <Button
          text="发送邀请"
          color={Colors.BRAND_1}
          disabled={isSending}
          onPress={send}
          style={styles.send}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  channels: {gap: 24, padding: 24, paddingBottom: 28},
  entry: {flexDirection: 'row', gap: 6, marginTop: 10},
  send: {height: 44, paddingHorizontal: 10, borderRadius: 14},
});
