import {Fragment, type PropsWithChildren, type ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {BareDialog} from '@/ui/layers/BareDialog';
import {useOpeningKey} from '@/ui/layers/useOpeningKey';
import {CloseButton} from '../parts/buttons';

interface MemberDialogProps {
  label: string;
  visible: boolean;
  onClose: () => void;
}

/** The card of the team page's forms. What it holds starts afresh at every opening. */
export function MemberDialog({label, visible, onClose, children}: PropsWithChildren<MemberDialogProps>) {
  const opening = useOpeningKey(visible);
  return (
    <BareDialog
      label={label}
      visible={visible}
      onClose={onClose}
      width={480}
      maxWidth="100%"
      maxHeight="100%"
      disableContentTouchDismiss
    >
      <Fragment key={opening}>{children}</Fragment>
    </BareDialog>
  );
}

export function DialogHeader({onClose, children}: {onClose: () => void; children: ReactNode}) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.header, {borderColor: Colors.BORDER_1}]}>
      {children}
      <CloseButton onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingVertical: 16,
    paddingLeft: 24,
    paddingRight: 16,
    borderBottomWidth: 1,
  },
});
