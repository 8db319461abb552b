import {useThemeContext} from '../ColorThemeProvider';
import {GeneralModal, type GeneralModalProps} from './GeneralModal';

export function DeletionDialog(dialog: GeneralModalProps) {
  const {BG_1, RED_DARK} = useThemeContext().Colors;
  return (
    <GeneralModal
      confirmButtonColor={BG_1}
      confirmTextColor={RED_DARK}
      confirmBorderColor={RED_DARK}
      {...dialog}
    />
  );
}
