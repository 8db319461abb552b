import type {LucideIcon} from 'lucide-react-native';
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {FieldLabel} from '@/ui/controls/FieldLabel';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralPressable} from '@/ui/GeneralPressable';
import type {MailboxForm} from './useMailboxForm';

interface MailboxFieldsProps extends PropsWithChildren {
  form: MailboxForm;
  providerLabel: string;
  marksRequired?: boolean;
}

/** The three fields. Its child is the one for the provider, which each width opens in its own way. */
export function MailboxFields({form, providerLabel, marksRequired = false, children}: MailboxFieldsProps) {
  const {Colors} = useThemeContext();
  const EyeIcon = form.isCodeShown ? EyeOff : Eye;
  const common = {
    required: marksRequired,
    autoCorrect: false,
    paddingVertical: 14,
    onSubmitEditing: form.handleSubmit,
  };
  return (
    <View style={styles.fields}>
      <View style={styles.choice}>
        <FieldLabel text={providerLabel} required={marksRequired} />
        {children}
      </View>
      <GeneralInput
        {...common}
        label="邮箱地址"
        placeholder="请输入邮箱地址"
        keyboardType="email-address"
        value={form.address}
        onChangeText={form.handleEmailChange}
        showError={!!form.addressError}
        errorMessage={form.addressError}
      />
      <GeneralInput
        {...common}
        label="授权码"
        placeholder="请输入授权码"
        autoComplete="off"
        secureTextEntry={!form.isCodeShown}
        value={form.code}
        onChangeText={form.setCode}
        action={
          <GeneralPressable
            aria-label={form.isCodeShown ? '隐藏授权码' : '显示授权码'}
            hitSlop={12}
            hoverType="opacity"
            onPress={form.toggleCodeShown}
          >
            <EyeIcon size={20} color={Colors.TEXT_2} />
          </GeneralPressable>
        }
      />
    </View>
  );
}

interface ChoiceFieldProps {
  text?: string;
  placeholder: string;
  icon: LucideIcon;
  isWrong?: boolean;
  onPress: () => void;
}

/** Looks like the text fields beside it. */
export function ChoiceField({text, placeholder, icon: Icon, isWrong = false, onPress}: ChoiceFieldProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      onPress={onPress}
      style={[
        styles.field,
        {backgroundColor: Colors.BG_3, borderColor: isWrong ? Colors.RED : 'transparent'},
      ]}
    >
      <Text
        numberOfLines={1}
        style={[styles.text, {color: text === undefined ? Colors.TEXT_3 : Colors.TEXT_1}]}
      >
        {text ?? placeholder}
      </Text>
      <Icon size={18} color={Colors.TEXT_2} />
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  // A scroller around them would cut the ring of a focused field.
  fields: {gap: 16, padding: 2},
  choice: {gap: 8},
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 48,
    paddingHorizontal: 15,
    borderRadius: 16,
    borderWidth: 1,
  },
  text: {flex: 1, fontSize: 16, lineHeight: 20},
});
