import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {font, ms} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {getFileType} from '../fileKind';

/** Takes the place of a file that the app cannot show. */
export function UnsupportedFile({fileName}: {fileName: string | undefined}) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  return (
    <View style={styles.notice}>
      <Text style={styles.sign}>📄</Text>
      <Text style={[styles.title, !isCompact && styles.large, {color: Colors.TEXT_1}]}>
        {`暂不支持 ${getFileType(fileName).toUpperCase()} 后缀的文件`}
      </Text>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>
        目前仅支持 Markdown 文件（.md, .markdown）和 Tendata 数据
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', gap: ms(8), padding: 32},
  sign: {fontSize: 48, lineHeight: 64},
  title: {fontSize: font.base, lineHeight: ms(24), fontWeight: '600', textAlign: 'center'},
  large: {fontSize: font.lg},
  text: {fontSize: font.sm, lineHeight: ms(20), textAlign: 'center'},
});
