import {View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {CheckBox, CheckBoxChecked} from '@/ui/icons';

interface TickBoxProps {
  isTicked: boolean;
  size?: number;
}

/** The icon of an empty box holds a white tick, which only a white ground hides. */
export function TickBox({isTicked, size = 16}: TickBoxProps) {
  const {Colors} = useThemeContext();
  if (isTicked) return <CheckBoxChecked size={size} />;
  return (
    <View style={{backgroundColor: Colors.BG_1, borderRadius: size / 4}}>
      <CheckBox size={size} />
    </View>
  );
}
