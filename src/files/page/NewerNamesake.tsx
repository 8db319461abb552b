import {StyleSheet, Text, View} from 'react-native';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {FileItem} from '@/state/workspace/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {fileTimeOf} from '../list/FileOrigin';

/**
 * Tells that the chat has brought another file of this name since, and leads there. It may be a new edition, or be about
 * another company: no record says which.
 */
export function NewerNamesake({file}: {file: FileItem}) {
  const {Colors} = useThemeContext();
  const selectFile = useNavigationContext(workspace => workspace.onFileSelect);
  // The newest file comes first.
  const newest = useNavigationContext(({files}) =>
    files.find(({chat_id, meta}) => chat_id === file.chat_id && meta.file_name === file.meta.file_name),
  );
  if (!newest || !file.chat_id || newest.id === file.id || newest.updated_at <= file.updated_at) return null;
  return (
    <View role="status" style={[styles.line, {backgroundColor: Colors.BG_3}]}>
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>
        {`此文件生成于 ${fileTimeOf(file)}，原对话在 ${fileTimeOf(newest)} 又生成了同名文件`}
      </Text>
      <GeneralPressable hitSlop={12} onPress={() => selectFile(newest)}>
        <Text style={[styles.text, styles.way, {color: Colors.BRAND_1}]}>去查看</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: {flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10, paddingHorizontal: 16},
  text: {flexShrink: 1, fontSize: 13, lineHeight: 20},
  way: {flexShrink: 0, fontWeight: '600'},
});
