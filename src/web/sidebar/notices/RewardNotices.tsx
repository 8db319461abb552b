import {useEffect, useMemo, useState, type PropsWithChildren} from 'react';
import {Animated, ScrollView, StyleSheet, Text} from 'react-native';
import type {NotifyMessage} from '@/api/credits';
import {pause} from '@/core/pause';
import {parseServerTime} from '@/core/time';
import {showToast} from '@/core/toast';
import {CreditiNotificationCard, REWARDS} from '@/credits/CreditiNotificationCard';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

const KEPT = '通知清除失败，请稍后重试';
const COLLAPSE_MS = 320;
const MAX_ROW_HEIGHT = 220;
const ROW_GAP = 8;
/** Room for the cards' shadows inside the scrolling box, which would cut them. */
const SHADOW = 12;

const timeOf = ({created_at}: NotifyMessage) => parseServerTime(created_at).getTime() || 0;

/** One card for each kind of reward, however many have come, the newest lowest. */
function gather(notices: readonly NotifyMessage[]) {
  const kinds = new Map<NotifyMessage['type'], {ids: number[]; time: number}>();
  for (const notice of notices) {
    const kind = kinds.get(notice.type) ?? {ids: [], time: 0};
    kinds.set(notice.type, {ids: [...kind.ids, notice.id], time: Math.max(kind.time, timeOf(notice))});
  }
  return [...kinds]
    .map(([type, kind]) => ({...kind, type}))
    .sort((one, other) => one.time - other.time || one.ids[0]! - other.ids[0]!);
}

/** The points that have arrived. */
export function RewardNotices() {
  const {Colors} = useThemeContext();
  const notices = useCreditContext(credits => credits.notifyMessages);
  const readNotifyMessages = useCreditContext(credits => credits.readNotifyMessages);
  const kinds = useMemo(() => gather(notices), [notices]);
  const [isClearing, setIsClearing] = useState(false);
  if (notices.length === 0) return null;

  async function clearAll() {
    setIsClearing(true);
    if (!(await readNotifyMessages(notices.map(({id}) => id)))) showToast(KEPT, 'error');
    setIsClearing(false);
  }

  return (
    <>
      <ScrollView style={styles.list} contentContainerStyle={styles.cards}>
        {kinds.map(({type, ids}) => (
          <Notice key={type} type={type} ids={ids} />
        ))}
      </ScrollView>
      <GeneralPressable
        disabled={isClearing}
        aria-busy={isClearing}
        onPress={() => void clearAll()}
        style={[styles.clear, {backgroundColor: Colors.BG_1}]}
      >
        <Text style={[styles.clearText, {color: Colors.TEXT_1}]}>清除全部通知</Text>
      </GeneralPressable>
    </>
  );
}

function Notice({type, ids}: {type: NotifyMessage['type']; ids: number[]}) {
  const readNotifyMessages = useCreditContext(credits => credits.readNotifyMessages);
  const [isLeaving, setIsLeaving] = useState(false);
  const reward = REWARDS.get(type);

  async function leave() {
    setIsLeaving(true);
    const [areGone] = await Promise.all([readNotifyMessages(ids), pause(COLLAPSE_MS)]);
    // What the backend keeps is still listed, and opens up again.
    setIsLeaving(false);
    if (!areGone) showToast(KEPT, 'error');
  }

  return (
    reward && (
      <CreditSidebarNotifyRow isLeaving={isLeaving}>
        <CreditiNotificationCard
          {...reward}
          points={reward.points * ids.length}
          onClose={() => !isLeaving && void leave()}
        />
      </CreditSidebarNotifyRow>
    )
  );
}

function CreditSidebarNotifyRow({isLeaving, children}: PropsWithChildren<{isLeaving: boolean}>) {
  const [shown] = useState(() => new Animated.Value(1));
  useEffect(() => {
    Animated.timing(shown, {
      toValue: isLeaving ? 0 : 1,
      duration: COLLAPSE_MS,
      useNativeDriver: false,
    }).start();
  }, [isLeaving, shown]);
  return (
    <Animated.View
      style={{
        opacity: shown,
        maxHeight: Animated.multiply(shown, MAX_ROW_HEIGHT),
        marginBottom: Animated.multiply(shown, ROW_GAP),
      }}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  // The gap below the last card and that of the stack make one together.
  list: {flexGrow: 0, margin: -SHADOW, marginBottom: -ROW_GAP},
  cards: {padding: SHADOW, paddingBottom: 0},
  clear: {
    width: 108,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    boxShadow: '0 2px 12px rgba(0, 0, 0, 0.1)',
  },
  clearText: {fontSize: 14, fontWeight: '500'},
});
