import {useEffect, useRef, useState} from 'react';
import {Image, StyleSheet, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {FeedbackSheet} from '@/messages/actions/FeedbackSheet';
import {MarkdownSelectionModal} from '@/markdown/MarkdownSelectionModal';
import {ms, palette} from '@/ui/tokens';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {useInsets} from '@/ui/useInsets';
import type {MobileNavigation} from '@/navigation/navigate';
import {useStepBack} from '@/navigation/place/useStepBack';
import {useShown} from '@/state/freshness/useShown';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useIsInFront} from '@/navigation/useIsInFront';
import {LIST_VIEW} from '@/state/workspace/mobileViews';
import type {FileItem} from '@/state/workspace/types';
import {ExportDrawer} from './export/ExportDrawer';
import {FileBody} from './page/FileBody';
import {FileDetailHeader} from './page/FileDetailHeader';
import {canBeShown, isReport} from './fileKind';
import {RatingBar} from './page/RatingBar';
import {UnsupportedFile} from './page/UnsupportedFile';
import {useFileContent} from './page/useFileContent';
import {requireText, useFileExport} from './export/useFileExport';
import {useFileFeedback} from './page/useFileFeedback';
import {useOriginalConversation} from './page/useOriginalConversation';
import {useThanks} from './page/useThanks';

/** What the floating rating bar covers, and a little air. */
const RATING_BAR_ROOM = 140;
const EXPORT_FAILURES = {pdf: '导出PDF失败, 请稍后重试。', docx: '导出失败，请稍后重试。'};

interface MobileFileContentProps {
  /** Absent on the web page, which shows and hides this screen by the workspace's view state. */
  navigation?: MobileNavigation;
}

/** The selected file over the whole screen: to be read, rated and handed on. */
export function MobileFileContent({navigation}: MobileFileContentProps) {
  const file = useNavigationContext(workspace => workspace.selectedFile);
  const setMobileNavState = useNavigationContext(workspace => workspace.setMobileNavState);
  const stepBack = useStepBack();
  // The list of files is covered by this screen and is not kept fresh by itself, but a deletion has to be noticed.
  useShown('files');

  // A file that is deleted elsewhere takes the screen with it.
  const hadFile = useRef(false);
  useEffect(() => {
    if (hadFile.current && !file) navigation?.goBack();
    hadFile.current = file !== null;
  }, [file, navigation]);

  const handleBack = () => {
    navigation?.goBack();
    stepBack(() => setMobileNavState(LIST_VIEW));
  };

  return (
    <View style={styles.screen}>
      {file && canBeShown(file) ? (
        <ShownFile key={file.id} file={file} navigation={navigation} onBack={handleBack} />
      ) : (
        <>
          <FileDetailHeader onBack={handleBack} />
          {file ? (
            <UnsupportedFile fileName={file.meta.file_name} />
          ) : (
            <EmptyNote text="请选择一个文件进行查看" />
          )}
        </>
      )}
    </View>
  );
}

interface ShownFileProps extends MobileFileContentProps {
  file: FileItem;
  onBack: () => void;
}

function ShownFile({file, navigation, onBack}: ShownFileProps) {
  // The file's own chat may open another file in its tab while this one stays where it is.
  const isInFront = useIsInFront();
  const isDetailView = useNavigationContext(workspace => workspace.mobileNavState.currentView === 'detail');
  // A navigator shows this screen as the detail whatever the view state says.
  const isDetail = navigation !== undefined || isDetailView;
  const content = useFileContent(file, isInFront);
  const {isExporting, ...fileExports} = useFileExport(file, content, EXPORT_FAILURES);
  const feedback = useFileFeedback(file);
  const [isThanking, handleShowFeedBackToast] = useThanks();
  const [isExportMenuOpen, setIsExportMenuOpen] = useState(false);
  const [isSelectingText, setIsSelectingText] = useState(false);
  const isText = isReport(file);
  const handleViewOriginalConversation = useOriginalConversation(file, navigation);
  const {bottom} = useInsets();

  return (
    <>
      <FileDetailHeader
        onBack={onBack}
        actions={{
          onOpenChat: handleViewOriginalConversation,
          // A trade-data file has no text to be marked or exported.
          ...(isText && {
            onSelectText: () => setIsSelectingText(requireText(content, '文件内容为空')),
            onExport: () => setIsExportMenuOpen(true),
          }),
        }}
      />
      <FileBody
        file={file}
        content={content}
        isExporting={isExporting}
        endSpace={isDetail ? RATING_BAR_ROOM + bottom : 0}
      />
      {isThanking && (
        <View style={[styles.thanks, {bottom: ms(96) + bottom}]}>
          <Image
            source={getLocalImageSource('file/file_toast.png')}
            accessibilityLabel="文件支持"
            style={styles.thanksPicture}
          />
        </View>
      )}
      {content.phase === 'read' && !isExporting && (
        <RatingBar
          rating={feedback.rating}
          onLike={async () => {
            if (await feedback.handleSubmitLikeFeedback()) handleShowFeedBackToast();
          }}
          onDislike={() => feedback.handleOpenFeedbackModal('DISLIKE')}
        />
      )}
      <FeedbackSheet feedback={feedback} />
      <ExportDrawer isOpen={isExportMenuOpen} onClose={() => setIsExportMenuOpen(false)} {...fileExports} />
      {isText && (
        <MarkdownSelectionModal
          visible={isSelectingText}
          onClose={() => setIsSelectingText(false)}
          content={content.text}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  screen: {...StyleSheet.absoluteFill, zIndex: 12, backgroundColor: palette.bg_1},
  thanks: {position: 'absolute', left: 0, right: 0, zIndex: 1, alignItems: 'center', pointerEvents: 'none'},
  thanksPicture: {width: ms(148), height: ms(51)},
});
