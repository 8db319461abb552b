import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useState} from 'react';
import {ScrollView, StyleSheet} from 'react-native';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import {MAIL_BLUE} from '../mailColors';
import {ChoiceField, MailboxFields} from './MailboxFields';
import {ProviderSheet} from './ProviderChoices';
import type {MailboxForm} from './useMailboxForm';
import {WorkButton} from './WorkButton';

export function AddMailboxSheet({form}: {form: MailboxForm}) {
  const [isChoosing, setIsChoosing] = useState(false);
  return (
    <ContentDialog visible={form.isOpen} onClose={form.close} title="添加邮箱" fromBottom contentPadding={20}>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        style={styles.scroller}
        contentContainerStyle={styles.form}
      >
        <MailboxFields form={form} providerLabel="邮箱类型" marksRequired>
          <ChoiceField
            text={form.provider?.name}
            placeholder="请选择邮箱类型"
            icon={ChevronRight}
            onPress={() => setIsChoosing(true)}
          />
        </MailboxFields>
        <WorkButton
          text="添加"
          color={MAIL_BLUE}
          workingColor="#9ca3af"
          isWorking={form.isAdding}
          onPress={form.handleSubmit}
          style={styles.button}
        />
      </ScrollView>
      <ProviderSheet
        title="选择邮箱类型"
        visible={isChoosing}
        form={form}
        onClose={() => setIsChoosing(false)}
      />
    </ContentDialog>
  );
}

const styles = StyleSheet.create({
  // As much wider as the fields keep free for their ring.
  scroller: {marginHorizontal: -2},
  form: {gap: 24, paddingTop: 4},
  button: {height: 50, borderRadius: 16, marginHorizontal: 2},
});
