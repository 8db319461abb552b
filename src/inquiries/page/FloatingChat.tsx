import {memo, useEffect, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {ChatWindow} from '@/chat/ChatWindow';
import {clamp} from '@/core/clamp';
import {getLocalImageSource} from '@/core/images';
import {useOwnBackStep} from '@/device/input/systemBack';
import {Picture} from '@/device/views/Picture';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useDrag} from '@/ui/layout/useDrag';
import {palette} from '@/ui/tokens';

const SIZE = {width: 449, height: 756};
const FIRST_TOP = 50;
/** Stays free beside it, also on a page that cannot hold it whole. */
const MARGIN = 20;
/** It opens at the conversation's right edge, and takes that much from it. */
export const FLOATING_CHAT_ROOM = SIZE.width + MARGIN;

// A drag moves the frame alone.
const StillChatWindow = memo(ChatWindow);

interface FloatingChatProps {
  page: {width: number; height: number};
  /** Where the conversation ends. */
  firstRight: number;
  /** Told false again when the window goes. */
  onMoved: (isMoved: boolean) => void;
  onClose: () => void;
}

/** The assistant's chat in a window that is moved over the page by its header. */
export function FloatingChat({page, firstRight, onMoved, onClose}: FloatingChatProps) {
  const chat = useNavigationContext(workspace => workspace.selectedConversation);
  const width = clamp(SIZE.width, 0, page.width - 2 * MARGIN);
  const height = clamp(SIZE.height, 0, page.height - FIRST_TOP - MARGIN);
  const [moved, setMoved] = useState<{left: number; top: number}>();
  const place = moved ?? {left: firstRight - width - MARGIN, top: FIRST_TOP};
  const left = clamp(place.left, 0, page.width - width);
  const top = clamp(place.top, 0, page.height - height);
  const dragHandlers = useDrag('move', () => (dx, dy) => setMoved({left: left + dx, top: top + dy}));
  useOwnBackStep(onClose);
  const isMoved = moved !== undefined;
  useEffect(() => {
    if (!isMoved) return undefined;
    onMoved(true);
    return () => onMoved(false);
  }, [isMoved, onMoved]);

  return (
    <View role="dialog" aria-label="Tessaly对话" style={[styles.window, {left, top, width, height}]}>
      <StillChatWindow
        isSending={false}
        isAuthed
        selectedConvo={chat}
        isMobile={false}
        isVerySmallScreen
        inAliTm
        dragHandlers={dragHandlers}
      />
      <GeneralPressable aria-label="收起对话" onPress={onClose} style={styles.shrink}>
        <Picture source={getLocalImageSource('icon/shrink.png')} style={styles.icon} />
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  window: {
    position: 'absolute',
    overflow: 'hidden',
    borderRadius: 16,
    backgroundColor: palette.bg_1,
    boxShadow: '0 8px 40px rgba(15, 17, 21, 0.18)',
  },
  shrink: {position: 'absolute', top: 6, left: 8, padding: 8, borderRadius: 8},
  icon: {width: 16, height: 16},
});
