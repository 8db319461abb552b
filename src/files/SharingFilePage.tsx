import {useCallback, useEffect, useState, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {getSharingFileByKey, SHARED_FILE_FAILURE, type SharedFile} from '@/api/sharing';
import {readPageQuery} from '@/device/browsing/pageQuery';
import {printedWhole} from '@/device/repairs/printing';
import {BrandBar} from '@/sharing/BrandBar';
import {DeadLinkNotice} from '@/sharing/DeadLinkNotice';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useIsCompact} from '@/ui/useIsCompact';
import {LongMarkdown} from '@/markdown/LongMarkdown';
import {FileLoading} from './page/FileLoading';
import {isFileTypeSupported} from './fileKind';
import {TendataViewer} from './TendataViewer';
import {UnsupportedFile} from './page/UnsupportedFile';

const getSharingFileKeyFromWindow = () => readPageQuery('sharing_file_key');

type Outcome = {file: SharedFile} | {error: string; isUnanswered?: boolean};

async function readSharedFile(key: string): Promise<Outcome> {
  const {data: file, error, noAnswer: isUnanswered} = await getSharingFileByKey(key);
  // The client's own fallback is meant for a log.
  if (!file) return {error: error && error !== SHARED_FILE_FAILURE ? error : '加载文件失败', isUnanswered};
  return file.meta.type === 'tendata' && !file.tendata ? {error: '无效的 Tendata 文件'} : {file};
}

/** One shared report or trade-data file, for whoever holds its link. */
export function SharingFilePage() {
  const {Colors} = useThemeContext();
  const [key] = useState(getSharingFileKeyFromWindow);
  const [outcome, setOutcome] = useState<Outcome | undefined>(key ? undefined : {error: '无效的分享链接'});
  const read = useCallback(() => readSharedFile(key).then(setOutcome), [key]);
  useEffect(() => {
    if (key) void read();
  }, [key, read]);

  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_2}]}>
      <BrandBar />
      {outcome ? <Viewer outcome={outcome} onRetry={read} /> : <FileLoading />}
    </View>
  );
}

function Viewer({outcome, onRetry}: {outcome: Outcome; onRetry: () => Promise<void>}) {
  if ('error' in outcome) {
    const {error, isUnanswered} = outcome;
    return (
      <DeadLinkNotice isFailure text={`加载失败: ${error}`} onRetry={isUnanswered ? onRetry : undefined} />
    );
  }
  const {meta, content, tendata} = outcome.file;
  if (meta.type === 'tendata') {
    return (
      <Sheet>
        <TendataViewer data={tendata} />
      </Sheet>
    );
  }
  if (!isFileTypeSupported(meta.file_name)) return <UnsupportedFile fileName={meta.file_name} />;
  if (!content) return <DeadLinkNotice text="文件内容为空" />;
  return (
    <Sheet>
      <LongMarkdown text={content} />
    </Sheet>
  );
}

/** Scrolls under the bar. A wide window shows the file as a sheet of paper, in lines short enough to read. */
function Sheet({children}: PropsWithChildren) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  return (
    <ScrollView
      {...printedWhole}
      showsVerticalScrollIndicator={false}
      contentContainerStyle={[styles.margins, isCompact && styles.aboveBrowserBar]}
    >
      <View style={!isCompact && [styles.paper, {backgroundColor: Colors.BG_1}]}>{children}</View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  margins: {paddingHorizontal: 16, paddingVertical: 72},
  aboveBrowserBar: {paddingBottom: 100},
  paper: {
    width: '100%',
    maxWidth: 880,
    alignSelf: 'center',
    paddingHorizontal: 56,
    paddingVertical: 48,
    borderRadius: 16,
    boxShadow: '0 0 0 1px rgba(15, 17, 21, 0.05), 0 12px 40px rgba(45, 54, 68, 0.06)',
  },
});
