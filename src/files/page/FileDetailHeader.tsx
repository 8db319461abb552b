import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Return} from '@/ui/icons/Return';
import {font, ms} from '@/ui/tokens';

interface FileDetailHeaderProps {
  onBack: () => void;
  /** Absent for a file that cannot be shown: there is only the way back. */
  actions?: {onOpenChat: () => void; onSelectText?: () => void; onExport?: () => void};
}

export function FileDetailHeader({onBack, actions}: FileDetailHeaderProps) {
  return (
    <GeneralMobileHeader
      minHeight={45}
      customContent={
        <View style={styles.row}>
          <IconButton aria-label="返回" onPress={onBack} style={styles.back}>
            <Return />
          </IconButton>
          {actions && (
            <View style={styles.actions}>
              <HeaderAction
                picture="icon/message_bubbles.png"
                label="查看原对话"
                text="原对话"
                onPress={actions.onOpenChat}
              />
              {actions.onSelectText && (
                <HeaderAction
                  picture="icon/text_select.png"
                  label="选择文字"
                  text="选择"
                  onPress={actions.onSelectText}
                />
              )}
              {actions.onExport && (
                <HeaderAction picture="icon/export.png" label="导出" onPress={actions.onExport} />
              )}
            </View>
          )}
        </View>
      }
    />
  );
}

interface HeaderActionProps {
  /** Path of a built-in picture. */
  picture: string;
  label: string;
  text?: string;
  onPress: () => void;
}

function HeaderAction({picture, label, text, onPress}: HeaderActionProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable aria-label={label} onPress={onPress} style={styles.action}>
      <Image source={getLocalImageSource(picture)} style={styles.picture} />
      {!!text && <Text style={[styles.text, {color: Colors.TEXT_1}]}>{text}</Text>}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  row: {flex: 1, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between'},
  // The glyph stands in line with the text below.
  back: {marginLeft: -10},
  actions: {flexDirection: 'row', alignItems: 'center', gap: ms(4), marginRight: -8},
  action: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    minWidth: 44,
    height: 44,
    paddingHorizontal: 8,
    borderRadius: 10,
  },
  picture: {width: 24, height: 24},
  text: {fontSize: font.sm, lineHeight: ms(20)},
});
