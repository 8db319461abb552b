import ChevronDown from 'lucide-react-native/icons/chevron-down';
import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {isTouchScreen} from '@/device/input/touchScreen';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {POPOVER_PANEL} from '@/ui/layers/Menu';
import {ChoiceField, MailboxFields} from '../accounts/MailboxFields';
import {ProviderChoices, ProviderSheet} from '../accounts/ProviderChoices';
import type {MailboxForm} from '../accounts/useMailboxForm';
import {MAIL_BLUE} from '../mailColors';
import {PanelDialog} from './PanelDialog';

const PROVIDER = '邮箱服务商';

export function AddMailboxDialog({form}: {form: MailboxForm}) {
  const {Colors} = useThemeContext();
  const [picker, setPicker] = useState<'sheet' | 'dropDown'>();
  const choices = {form, onClose: () => setPicker(undefined)};

  const dropDown = (
    <View style={styles.dropDown}>
      <Text style={[styles.heading, {color: Colors.TEXT_2}]}>{PROVIDER}</Text>
      <ProviderChoices {...choices} />
    </View>
  );
  return (
    <PanelDialog
      visible={form.isOpen}
      title="添加邮箱"
      action={{text: '添加', color: MAIL_BLUE, isWorking: form.isAdding, onPress: form.handleSubmit}}
      onClose={form.close}
      onCancel={form.cancel}
    >
      <MailboxFields form={form} providerLabel={PROVIDER}>
        <GeneralPopover
          visible={picker === 'dropDown'}
          onOpenChange={choices.onClose}
          placement="bottom-start"
          offset={4}
          content={dropDown}
        >
          <ChoiceField
            text={form.provider?.name}
            placeholder="选择邮箱服务商"
            icon={ChevronDown}
            isWrong={!form.provider}
            onPress={() => setPicker(isTouchScreen() ? 'sheet' : 'dropDown')}
          />
        </GeneralPopover>
        {!form.provider && <Text style={[styles.error, {color: Colors.RED}]}>请选择邮箱服务商</Text>}
      </MailboxFields>
      <ProviderSheet title={PROVIDER} visible={picker === 'sheet'} {...choices} />
    </PanelDialog>
  );
}

const styles = StyleSheet.create({
  dropDown: {...POPOVER_PANEL, width: 364, padding: 6},
  heading: {paddingHorizontal: 12, paddingVertical: 6, fontSize: 12},
  error: {paddingHorizontal: 16, fontSize: 12},
});
