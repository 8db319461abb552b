import {memo, useDeferredValue, type ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {LoadingComponent} from '@/ui/LoadingComponent';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import type {FileItem} from '@/state/workspace/types';
import {isTradeFile} from './fileKind';
import {TendataViewer} from './TendataViewer';
import type {FileContent} from './useFileContent';

/** What the floating rating bar covers, and a little air. */
const RATING_BAR_ROOM = 140;

interface FileBodyProps {
  file: FileItem | null;
  content: FileContent;
  /** The rating bar floats over the end. */
  hasRatingBar: boolean;
}

/** What is in the file, or what keeps it from being shown. Drawn again only for another content. */
export const FileBody = memo(function FileBody({file, content, hasRatingBar}: FileBodyProps) {
  const {text, record, error, isLoading} = content;
  if (isLoading) return <FileLoading />;
  if (error) return <Notice>加载失败: {error}</Notice>;
  if (!file) return <Notice>请选择一个文件进行查看</Notice>;
  if (!isTradeFile(file) && !text) return <Notice>文件内容为空</Notice>;
  return (
    <Pane hasRatingBar={hasRatingBar}>
      {isTradeFile(file) ? <TendataViewer data={record} /> : <Report text={text} />}
    </Pane>
  );
});

/** In characters: most reports are shorter and shown whole at once. */
const BEGINNING = 20_000;

/** Up to the end of a paragraph. */
function beginningOf(text: string): string {
  const end = text.indexOf('\n\n', BEGINNING);
  return end < 0 ? text : text.slice(0, end);
}

/** Of a very long report the beginning can be read while the rest is being drawn. */
function Report({text}: {text: string}) {
  return <MarkdownComponents content={useDeferredValue(text, beginningOf(text))} />;
}

export const FileLoading = () => <LoadingComponent isModal={false} displayText="正在加载文件..." />;

function Pane({hasRatingBar, children}: {hasRatingBar: boolean; children: ReactNode}) {
  const {bottom} = useInsets();
  return (
    <ScrollView
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.pane, hasRatingBar && {paddingBottom: 16 + RATING_BAR_ROOM + bottom}]}
    >
      {children}
    </ScrollView>
  );
}

function Notice({children}: {children: ReactNode}) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.notice}>
      <Text style={[styles.noticeText, {color: Colors.TEXT_2}]}>{children}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pane: {padding: 16},
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32},
  noticeText: {textAlign: 'center', fontSize: font.sm, lineHeight: ms(20)},
});
