import Bookmark from 'lucide-react-native/icons/bookmark';
import RotateCw from 'lucide-react-native/icons/rotate-cw';
import TextSelect from 'lucide-react-native/icons/text-select';
import ThumbsDown from 'lucide-react-native/icons/thumbs-down';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';
import {useState} from 'react';
import {StyleSheet} from 'react-native';
import {GlyphButtons} from '@/device/views/GlyphButtons';
import {GLYPH_BUTTON_SIZE, type GlyphButton} from '@/device/views/GlyphButtons.types';
import {useCustomerStore} from '@/state/customers/CustomerContext';
import {useSharingStore} from '@/state/sharing/SharingContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Copy, Sharing, TrashEmpty} from '@/ui/icons';
import {useWorkspaceStore} from '@/state/workspace/NavigationContext';
import {copyMarkdown, handleCopy} from '@/markdown/handleCopy';
import {plainView} from '@/device/views/Plain';
import type {ChatMessageBubbleProps} from '../bubble/props';
import {useConversation} from '../Conversation';
import {PointsChip} from '../ownersParts';
import {textWithTables} from '../trade/textWithTables';
import type {SheetName} from './AllSheets';
import {MessageSheets} from './MessageSheets';
import {rateAsLiked} from './useRating';
import {useSendRating} from './useSendRating';

const ACTION_ICON_SIZE = 18;

type MessageActionsProps = Pick<
  ChatMessageBubbleProps,
  'message' | 'mode' | 'onSetMessages' | 'onFindPairMessageIds'
> & {
  /** False takes the buttons away and leaves an open sheet with what was typed there. */
  isBarShown: boolean;
  /** What picking begins with: the message and its partner. */
  pair: number[];
  onRetry: () => void;
};

/** What can be done with a message, in small buttons below it, with the sheets that they open. */
export function MessageActions({
  message,
  mode,
  onSetMessages,
  onFindPairMessageIds,
  isBarShown,
  pair,
  onRetry,
}: MessageActionsProps) {
  const {Colors} = useThemeContext();
  const {isMobile, isCompact, isOwnChat, isAdmin} = useConversation();
  const workspaceStore = useWorkspaceStore();
  const sharingStore = useSharingStore();
  const customerStore = useCustomerStore();
  const sendRating = useSendRating(message, onSetMessages);
  // Hardly any message ever opens a sheet, and even a closed one has to be built.
  const [opened, setOpened] = useState<{sheet: SheetName; count: number}>();
  const openSheet = (sheet: SheetName) => setOpened({sheet, count: (opened?.count ?? 0) + 1});
  // A growing answer comes here with every piece, and has no buttons yet: nothing more is built for it.
  if (!isBarShown && !opened) return null;

  const {type, feedback_type} = message;
  const isShared = mode === 'sharing';
  const isAnswer = type === 'SYSTEM';
  const canEdit = isOwnChat && !isShared && !isAdmin;
  const line = {size: ACTION_ICON_SIZE, color: Colors.TEXT_2, strokeWidth: 2};
  // Our own glyphs have a margin in them.
  const own = {size: ACTION_ICON_SIZE + 2, color: Colors.TEXT_2};

  // A question is no markdown.
  const copy = () =>
    void (type === 'USER'
      ? handleCopy(message.message)
      : copyMarkdown(textWithTables(message, customerStore.getState().companies)));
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
    Glyph: ThumbsUp,
    look: feedback_type === 'LIKE' ? filled(Colors.BRAND_1) : line,
    onPress: () => void rateAsLiked(sendRating),
  };
  const dislike: GlyphButton = {
    label: '点踩',
    isOn: feedback_type === 'DISLIKE',
    Glyph: ThumbsDown,
    look: feedback_type === 'DISLIKE' ? filled(Colors.RED) : line,
    onPress: () => openSheet('reason'),
  };
  const buttons: (GlyphButton | false)[] = [
    canEdit &&
      type !== 'VIOLATION' && {
        label: '重新编辑问题',
        Glyph: RotateCw,
        look: line,
        onPress: onRetry,
      },
    {
      label: '复制',
      Glyph: Copy,
      look: own,
      onPress: copy,
    },
    canEdit && !isCompact && {label: '收藏', Glyph: Bookmark, look: line, onPress: favorite},
    canEdit && isAnswer && like,
    canEdit && isAnswer && dislike,
    isAnswer &&
      isMobile &&
      !isShared &&
      !!message.message && {
        label: '选择文字',
        Glyph: TextSelect,
        look: line,
        onPress: () => openSheet('text'),
      },
    !isShared &&
      type !== 'VIOLATION' &&
      type !== 'ERROR' && {
        label: '分享',
        Glyph: Sharing,
        look: own,
        onPress: share,
      },
    canEdit && {
      label: '删除',
      Glyph: TrashEmpty,
      look: {...own, color: Colors.RED_DARK || Colors.RED},
      onPress: () => openSheet('deletion'),
    },
  ];

  return (
    <>
      {isBarShown &&
        plainView(
          {style: type === 'USER' ? styles.atRight : styles.atLeft},
          <GlyphButtons
            buttons={buttons.filter(button => button !== false)}
            activeColor={Colors.BG_HOVER_NEW}
          />,
          // A stranger may know that the answer is whole, and not what it has cost.
          !isShared && !!message.total_points && <PointsChip message={message} />,
        )}
      {opened && (
        <MessageSheets
          // Each press finds its sheet as new.
          key={opened.count}
          message={message}
          sheet={opened.sheet}
          onSetMessages={onSetMessages}
          onFindPairMessageIds={onFindPairMessageIds}
        />
      )}
    </>
  );
}

const filled = (color: string) => ({size: ACTION_ICON_SIZE, color, fill: color, strokeWidth: 2});

// The glyphs, not their buttons' edges, stand in line with the text.
const OVERHANG = -(GLYPH_BUTTON_SIZE - ACTION_ICON_SIZE) / 2;

// Without gaps, an answer's buttons and its points fit one line of the narrowest phones.
const BAR = {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', marginVertical: -6} as const;

const styles = StyleSheet.create({
  atLeft: {...BAR, marginLeft: OVERHANG},
  atRight: {...BAR, marginRight: OVERHANG, justifyContent: 'flex-end'},
});
