import {StyleSheet, Text, View} from 'react-native';
import {FROSTED_GLASS} from '@/device/views/frostedGlass';
import {FeedbackSheet} from '@/messages/actions/FeedbackSheet';
import {useShown} from '@/state/freshness/useShown';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useRowsInView} from '@/state/workspace/rowsInView';
import type {FileItem} from '@/state/workspace/types';
import {ScreenBoundary} from '@/ui/ScreenBoundary';
import {palette} from '@/ui/tokens';
import {FileBody} from './page/FileBody';
import {isReport} from './fileKind';
import {FileToolbar} from './page/FileToolbar';
import {WideRatingBar} from './page/RatingBar';
import {useFileContent} from './page/useFileContent';
import {useFileExport} from './export/useFileExport';
import {useFileFeedback} from './page/useFileFeedback';
import {useOriginalConversation} from './page/useOriginalConversation';
import {useThanks} from './page/useThanks';

const EXPORT_FAILURES = {pdf: '导出PDF失败, 请稍后重试。', docx: '导出DOC失败, 请稍后重试。'};
const RATING_BAR_ROOM = 72;

/** The selected file beside the sidebar, which lists the others. */
export function WideFilePage() {
  const file = useNavigationContext(workspace => workspace.selectedFile);
  // Here and not in the list beside it, which may be folded.
  useShown('files');
  // By file: an export that is under way or a half-written reason belongs to one.
  return <ShownFile key={file?.id} file={file} />;
}

function ShownFile({file}: {file: FileItem | null}) {
  const isOwn = useNavigationContext(({ownUserId}) => file !== null && ownUserId === file.user_id);
  const setIsFavoriteMode = useNavigationContext(workspace => workspace.setIsFavoriteMode);
  const selectFile = useNavigationContext(workspace => workspace.onFileSelect);
  // An empty list says itself why there is nothing to choose.
  const hasChoice = useRowsInView(useNavigationContext(workspace => workspace.files)).length > 0;
  const content = useFileContent(file, true);
  const {isExporting, ...fileExports} = useFileExport(file, content, EXPORT_FAILURES);
  const canExport = file !== null && isReport(file) && content.phase !== 'unread' && !isExporting;
  const openOriginalChat = useOriginalConversation(file);

  async function handleViewOriginalConversation() {
    if (!(await openOriginalChat())) return;
    setIsFavoriteMode(false);
    selectFile(null);
  }

  return (
    <View style={styles.page}>
      {file && (
        <FileToolbar
          file={file}
          isOwn={isOwn}
          onOpenChat={handleViewOriginalConversation}
          fileExports={canExport ? fileExports : undefined}
        />
      )}
      <ScreenBoundary>
        {(file || hasChoice) && (
          <FileBody file={file} content={content} isExporting={isExporting} endSpace={RATING_BAR_ROOM} />
        )}
      </ScreenBoundary>
      {isOwn && <Rating file={file} isRead={content.phase === 'read'} />}
    </View>
  );
}

/** A platform administrator only looks on. */
function Rating({file, isRead}: {file: FileItem | null; isRead: boolean}) {
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const feedback = useFileFeedback(file);
  const [isThanking, handleShowFeedBackToast] = useThanks();
  return (
    <>
      {isThanking && (
        <View role="status" style={[styles.thanks, FROSTED_GLASS]}>
          <Text style={styles.thanksText}>感谢你的支持 🫰</Text>
        </View>
      )}
      {isRead && (
        <WideRatingBar
          rating={feedback.rating}
          onLike={async () => {
            if (!isAdmin && (await feedback.handleSubmitLikeFeedback())) handleShowFeedBackToast();
          }}
          onDislike={() => !isAdmin && feedback.handleOpenFeedbackModal('DISLIKE')}
        />
      )}
      <FeedbackSheet feedback={feedback} isRoomy />
    </>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  thanks: {
    position: 'absolute',
    bottom: 86,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: 12,
    backgroundColor: 'rgba(15, 17, 21, 0.72)',
    pointerEvents: 'none',
  },
  thanksText: {fontSize: 14, lineHeight: 20, color: palette.white},
});
