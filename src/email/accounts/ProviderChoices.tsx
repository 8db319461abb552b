import Check from 'lucide-react-native/icons/check';
import {ScrollView, StyleSheet, Text, useWindowDimensions} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import {EmptyState} from '@/ui/states/EmptyState';
import {MAIL_BLUE} from '../mailColors';
import type {MailboxForm} from './useMailboxForm';

/** Leaves a sheet's title room within half of the window. */
const SHARE_OF_WINDOW = 0.38;

interface ProviderChoicesProps {
  form: MailboxForm;
  onClose: () => void;
}

export function ProviderChoices({form, onClose}: ProviderChoicesProps) {
  const {Colors} = useThemeContext();
  const {height} = useWindowDimensions();
  return (
    <ScrollView role="menu" keyboardShouldPersistTaps="handled" style={{maxHeight: height * SHARE_OF_WINDOW}}>
      {form.providers.length === 0 && (
        <EmptyState phase={form.providersPhase} text="暂无可用的邮箱服务商" onRetry={form.refreshProviders} />
      )}
      {form.providers.map(({id, name}) => (
        <GeneralPressable
          key={id}
          role="menuitem"
          aria-current={id === form.provider?.id || undefined}
          onPress={() => {
            form.chooseProvider(id);
            onClose();
          }}
          style={styles.choice}
        >
          <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
            {name}
          </Text>
          {id === form.provider?.id && <Check size={18} color={MAIL_BLUE} />}
        </GeneralPressable>
      ))}
    </ScrollView>
  );
}

export function ProviderSheet({
  title,
  visible,
  ...choices
}: ProviderChoicesProps & {title: string; visible: boolean}) {
  return (
    <ContentDialog visible={visible} onClose={choices.onClose} title={title} fromBottom contentPadding={8}>
      <ProviderChoices {...choices} />
    </ContentDialog>
  );
}

const styles = StyleSheet.create({
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 46,
    paddingHorizontal: 12,
    borderRadius: 8,
  },
  name: {flex: 1, fontSize: 15},
});
