import {memo, type PropsWithChildren, type ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View, type ScrollViewInstance} from 'react-native';
import {goneText} from '@/core/request/failureText';
import {printedWhole} from '@/device/repairs/printing';
import {LongMarkdown} from '@/markdown/LongMarkdown';
import {useListPlace} from '@/navigation/place/useListPlace';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {EmptyState} from '@/ui/states/EmptyState';
import {font, ms} from '@/ui/tokens';
import type {FileItem} from '@/state/workspace/types';
import {LoadingCover} from '@/ui/states/LoadingCover';
import {canBeShown, isTradeFile} from '../fileKind';
import {TendataViewer} from '../TendataViewer';
import {FileLoading, LOADING_TEXT} from './FileLoading';
import {NewerNamesake} from './NewerNamesake';
import {UnsupportedFile} from './UnsupportedFile';
import type {FileContent} from './useFileContent';

interface FileBodyProps {
  file: FileItem | null;
  content: FileContent;
  isExporting: boolean;
  /** Kept free below the end, for what floats over it. */
  endSpace: number;
}

/** What is in the file, or what keeps it from being shown. */
export function FileBody({isExporting, ...shown}: FileBodyProps) {
  return (
    <View style={styles.body}>
      {shown.file && <NewerNamesake file={shown.file} />}
      <Content {...shown} />
      {isExporting && <LoadingCover text={LOADING_TEXT} />}
    </View>
  );
}

const Content = memo(function Content({file, content, endSpace}: Omit<FileBodyProps, 'isExporting'>) {
  const {text, record, phase, isGone, retry} = content;
  if (phase === 'unread') return <FileLoading />;
  if (isGone) return <Notice>{goneText('文件')}</Notice>;
  if (phase === 'failed') return <EmptyState phase={phase} text="" onRetry={retry} />;
  if (!file) return <Notice>请选择一个文件进行查看</Notice>;
  if (!canBeShown(file)) return <UnsupportedFile fileName={file.meta.file_name} />;
  if (!isTradeFile(file) && !text) return <Notice>文件内容为空</Notice>;
  return (
    <ReadingPane key={file.id} fileId={file.id} endSpace={endSpace}>
      {isTradeFile(file) ? <TendataViewer data={record} /> : <LongMarkdown text={text} />}
    </ReadingPane>
  );
});

/** Opens where its reader left the file. */
function ReadingPane({fileId, endSpace, children}: PropsWithChildren<{fileId: number; endSpace: number}>) {
  const {ref} = useListPlace<ScrollViewInstance>(`file ${fileId}`);
  return (
    <ScrollView
      {...printedWhole}
      ref={ref}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.pane, {paddingBottom: 16 + endSpace}]}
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
  body: {flex: 1},
  // As wide as a chat at most: longer lines cannot be read.
  pane: {width: '100%', maxWidth: 1032, alignSelf: 'center', padding: 16},
  notice: {flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32},
  noticeText: {textAlign: 'center', fontSize: font.sm, lineHeight: ms(20)},
});
