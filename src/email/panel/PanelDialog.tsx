import type {PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {ContentDialog} from '@/ui/layers/ContentDialog';
import {palette} from '@/ui/tokens';
import {WorkButton} from '../accounts/WorkButton';

interface PanelDialogProps extends PropsWithChildren {
  visible: boolean;
  title: string;
  action: {text: string; color: string; isWorking: boolean; onPress: () => void};
  onClose: () => void;
  /** What the button does that gives up, where that is more than closing. */
  onCancel?: () => void;
}

export function PanelDialog({
  visible,
  title,
  action,
  onClose,
  onCancel = onClose,
  children,
}: PanelDialogProps) {
  const {Colors} = useThemeContext();
  return (
    <ContentDialog
      visible={visible}
      onClose={onClose}
      title={title}
      width={400}
      maxHeight="100%"
      contentPadding={16}
    >
      <ScrollView keyboardShouldPersistTaps="handled">{children}</ScrollView>
      <View style={styles.buttons}>
        <NextStepButton
          text="取消"
          backgroundColor={palette.bg_1}
          textColor={Colors.TEXT_1}
          borderColor={Colors.BORDER_2}
          borderRadius={8}
          paddingVertical={9}
          onPress={onCancel}
        />
        <WorkButton {...action} />
      </View>
    </ContentDialog>
  );
}

const styles = StyleSheet.create({
  buttons: {flexDirection: 'row', justifyContent: 'flex-end', gap: 8, marginTop: 20},
});
