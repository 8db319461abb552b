import {Fragment, useState, type PropsWithChildren, type ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {CloseButton} from '../parts/buttons';

interface MemberDialogProps {
  visible: boolean;
  onClose: () => void;
}

/** The card of the team page's forms. What it holds starts afresh at every opening. */
export function MemberDialog({visible, onClose, children}: PropsWithChildren<MemberDialogProps>) {
  // It may be opened again before it has faded away.
  const [opening, setOpening] = useState({visible, count: 0});
  if (opening.visible !== visible) setOpening({visible, count: opening.count + 1});
  return (
    <GeneralModal
      visible={visible}
      onClose={onClose}
      showButton={false}
      contentPadding={0}
      width={480}
      maxWidth="100%"
      maxHeight="100%"
      disableContentTouchDismiss
      formContent={<Fragment key={opening.count}>{children}</Fragment>}
    />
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
