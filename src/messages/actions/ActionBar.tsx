import Bookmark from 'lucide-react-native/icons/bookmark';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import TextSelect from 'lucide-react-native/icons/text-select';
import ThumbsDown from 'lucide-react-native/icons/thumbs-down';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';
import {StyleSheet} from 'react-native';
import {GlyphButtons} from '@/device/views/GlyphButtons';
import {GLYPH_BUTTON_SIZE, type GlyphButton} from '@/device/views/GlyphButtons.types';
import type {ChatMessage} from '@/state/chat/types';
import {useSharingStore} from '@/state/sharing/SharingContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Copy, Sharing, TrashEmpty} from '@/ui/icons';
import {useResponsive} from '@/ui/responsive';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationContext';
import {copyMarkdown, handleCopy} from '@/markdown/handleCopy';
import {useIsCompact} from '@/ui/useIsCompact';
import {PlainView} from '@/device/views/Plain';
import {PointsChip} from './PointsChip';

const ACTION_ICON_SIZE = 18;

interface ActionBarProps {
  message: ChatMessage;
  /** The chat belongs to the signed-in user. */
  isOwnChat: boolean;
  /** The read-only page of a share link. */
  isShared: boolean;
  /** What picking begins with: the message and its partner. */
  pair: number[];
  onRetry: () => void;
  onLike: () => void;
  onDislike: () => void;
  onSelectText: () => void;
  onDelete: () => void;
}

/** What can be done with a message, in small buttons below it. */
export function ActionBar({
  message,
  isOwnChat,
  isShared,
  pair,
  onRetry,
  onLike,
  onDislike,
  onSelectText,
  onDelete,
}: ActionBarProps) {
  const {Colors} = useThemeContext();
  const isMobile = useResponsive(screen => screen.isMobile);
  const isCompact = useIsCompact();
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const workspaceStore = useWorkspaceStore();
  const sharingStore = useSharingStore();

  const {type, feedback_type} = message;
  const isAnswer = type === 'SYSTEM';
  const canEdit = isOwnChat && !isShared && !isAdmin;
  const glyph = {size: ACTION_ICON_SIZE, color: Colors.TEXT_2, strokeWidth: 2};

  // A question is no markdown.
  const copy = () => void (type === 'USER' ? handleCopy : copyMarkdown)(message.message);
  const share = () => {
    workspaceStore.getState().setSelectedMessages(pair);
    sharingStore.getState().setChatSharingMode(true);
  };
  const favorite = () => {
    workspaceStore.getState().setSelectedMessages(pair);
    workspaceStore.getState().setChatFavoriteMode(true);
  };

  const like: GlyphButton = {
    label: '点赞',
    isOn: feedback_type === 'LIKE',
    glyph: <ThumbsUp {...glyph} {...(feedback_type === 'LIKE' && filled(Colors.BRAND_1))} />,
    onPress: onLike,
  };
  const dislike: GlyphButton = {
    label: '点踩',
    isOn: feedback_type === 'DISLIKE',
    glyph: <ThumbsDown {...glyph} {...(feedback_type === 'DISLIKE' && filled(Colors.RED))} />,
    onPress: onDislike,
  };
  const buttons: (GlyphButton | false)[] = [
    canEdit &&
      type !== 'VIOLATION' && {label: '重新编辑问题', glyph: <RotateCw {...glyph} />, onPress: onRetry},
    {label: '复制', glyph: <Copy size={ACTION_ICON_SIZE + 2} color={Colors.TEXT_2} />, onPress: copy},
    canEdit && !isCompact && {label: '收藏', glyph: <Bookmark {...glyph} />, onPress: favorite},
    canEdit && isAnswer && like,
    canEdit && isAnswer && dislike,
    isAnswer &&
      isMobile &&
      !isShared &&
      !!message.message && {label: '选择文字', glyph: <TextSelect {...glyph} />, onPress: onSelectText},
    !isShared &&
      type !== 'VIOLATION' &&
      type !== 'ERROR' && {
        label: '分享',
        glyph: <Sharing size={ACTION_ICON_SIZE + 2} color={Colors.TEXT_2} />,
        onPress: share,
      },
    canEdit && {
      label: '删除',
      glyph: <TrashEmpty size={ACTION_ICON_SIZE + 2} color={Colors.RED_DARK || Colors.RED} />,
      onPress: onDelete,
    },
  ];

  return (
    <PlainView style={type === 'USER' ? styles.atRight : styles.atLeft}>
      <GlyphButtons buttons={buttons.filter(button => button !== false)} activeColor={Colors.BG_HOVER_NEW} />
      {!!message.total_points && !isShared && <PointsChip message={message} />}
    </PlainView>
  );
}

const filled = (color: string) => ({color, fill: color});

// The glyphs, not their buttons' edges, stand in line with the text.
const OVERHANG = -(GLYPH_BUTTON_SIZE - ACTION_ICON_SIZE) / 2;

// Without gaps, an answer's buttons and its points fit one line of the narrowest phones.
const BAR = {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginVertical: -6} as const;

const styles = StyleSheet.create({
  atLeft: {...BAR, marginLeft: OVERHANG},
  atRight: {...BAR, marginRight: OVERHANG, justifyContent: 'flex-end'},
});
