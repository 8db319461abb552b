import {StyleSheet, Text, View, type TextProps} from 'react-native';
import {formatUtcToLocal} from '@/core/time';
import type {FileItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** When the file was written last: two editions have the same name and chat. */
export const fileTimeOf = ({updated_at}: FileItem): string => formatUtcToLocal(updated_at, 'mm-dd hh:MM');

/** The second line of a file's row. The chat's name gives way to the time. */
export function FileOrigin({
  file,
  style,
  ...text
}: Pick<TextProps, 'style' | 'selectable'> & {file: FileItem}) {
  const {Colors} = useThemeContext();
  const look = [style, {color: Colors.TEXT_2}];
  return (
    <View style={styles.line}>
      <Text {...text} numberOfLines={1} style={[look, styles.chat]}>
        {`来自 ${file.chat_name || file.inquirer_name || '未命名'} 的对话`}
      </Text>
      <Text numberOfLines={1} style={[look, styles.time]}>
        {fileTimeOf(file)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', justifyContent: 'space-between', gap: 8},
  chat: {flexShrink: 1},
  time: {flexShrink: 0},
});
