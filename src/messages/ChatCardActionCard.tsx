import {memo, use} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {LoadPhase} from '@/core/loadPhase';
import {FINISHED_CARD_STATUS} from '@/state/chat/actions/messageActions';
import type {ChatCard} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Building04, RightTopCircle} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {useIsCaptured} from '@/ui/pictures/useIsCaptured';
import {useIsCompact} from '@/ui/useIsCompact';
import {ReadOnlyContext} from './bubble/ReadOnlyContext';
import {CardFrame} from './cards/CardFrame';
import {CardTitle} from './cards/CardTitle';
import {completionLabel} from './cards/completionLabel';
import {useCompanyCount} from './cards/useCompanyCount';

export interface ChatCardActionCardProps {
  card: ChatCard;
  onPress: ((card: ChatCard) => void) | undefined;
  /** The user has stopped the answer: an unfinished list gets no more companies. */
  isStopped?: boolean;
  /** Replaces the card's own colour and takes the arrow of wide screens away. */
  backgroundColor?: string | null;
}

function countText(phase: LoadPhase, count: number): string | undefined {
  if (phase === 'read') return `已找到 ${count} 个客户`;
  return phase === 'unread' ? '客户加载中…' : undefined;
}

/** A list of prospects that the assistant found. */
export const ChatCardActionCard = memo(function ChatCardActionCard({
  card,
  onPress,
  isStopped = false,
  backgroundColor,
}: ChatCardActionCardProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const isCaptured = useIsCaptured();
  const isReadOnly = use(ReadOnlyContext);
  const {count, phase} = useCompanyCount(Number(card.id));
  // A visitor has no book to count in.
  const isOthers = isReadOnly && count === 0;
  const status = card.status || FINISHED_CARD_STATUS;
  const isFinished = card.status === FINISHED_CARD_STATUS;

  return (
    <CardFrame
      label={card.title}
      status={isStopped && status !== FINISHED_CARD_STATUS ? '已停止' : status}
      isStatusMuted={!isFinished}
      facts={[isFinished ? completionLabel(card) : undefined, isOthers ? undefined : countText(phase, count)]}
      backgroundColor={backgroundColor}
      isCompactWhenWide
      onPress={onPress && (() => onPress(card))}
    >
      <CardTitle icon={Building04} title={card.title} />
      {isCompact && onPress && !isCaptured && (
        <View style={styles.open}>
          <RightTopCircle size={ms(16)} color={Colors.BRAND_1} />
          <Text style={[styles.openText, {color: Colors.BRAND_1}]}>查看列表</Text>
        </View>
      )}
    </CardFrame>
  );
});

const styles = StyleSheet.create({
  open: {flexDirection: 'row', alignItems: 'center', gap: 4},
  openText: {fontSize: ms(13), lineHeight: ms(18)},
});
