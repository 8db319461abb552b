import {memo, use} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import type {LoadPhase} from '@/core/loadPhase';
import {FINISHED_CARD_STATUS} from '@/state/chat/actions/messageActions';
import type {ChatCard, ChatMessageType} from '@/state/chat/types';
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
  /** The kind of the answer that it is from: one that was stopped or has failed adds no more companies. */
  answerType?: ChatMessageType;
  /** Replaces the card's own colour and takes the arrow of wide screens away. */
  backgroundColor?: string | null;
}

/** What is said of a list to which nothing more will come. */
const UNFINISHED: Partial<Record<ChatMessageType, string>> = {
  CANCELLED: '已停止',
  ERROR: '未完成',
  VIOLATION: '未完成',
};

function countText(phase: LoadPhase, count: number): string | undefined {
  if (phase === 'read') return `已找到 ${count} 个客户`;
  return phase === 'unread' ? '客户加载中…' : undefined;
}

/** A list of prospects that the assistant found. */
export const ChatCardActionCard = memo(function ChatCardActionCard({
  card,
  onPress,
  answerType = 'SYSTEM',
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
      status={status === FINISHED_CARD_STATUS ? status : (UNFINISHED[answerType] ?? status)}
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
