import {Alert} from 'react-native';

export interface DialogButton {
  text: string;
  /** A cancel button asks for nothing; a destructive one warns by its colour. */
  style?: 'default' | 'cancel' | 'destructive';
  onPress?: () => void;
}

const CONFIRM: DialogButton = {text: '确定'};

/**
 * Asks or tells the user something above everything else on the screen. Without buttons there is one, "确定".
 * The back key and a tap beside the dialog close it and call no button.
 */
export function showDialog(title: string, message?: string, buttons: DialogButton[] = [CONFIRM]): void {
  Alert.alert(title, message, buttons, {cancelable: true});
}
