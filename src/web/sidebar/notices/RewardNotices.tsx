import {useEffect, useMemo, useState, type PropsWithChildren} from 'react';
import {Animated, ScrollView, StyleSheet, Text} from 'react-native';
import type {NotifyMessage} from '@/api/credits';
import {parseServerTime} from '@/core/time';
import {CreditiNotificationCard, REWARDS} from '@/credits/CreditiNotificationCard';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

const COLLAPSE_MS = 320;
const MAX_ROW_HEIGHT = 220;
const ROW_GAP = 8;
/** Room for the cards' shadows inside the scrolling box, which would cut them. */
const SHADOW = 12;

const timeOf = ({created_at}: NotifyMessage) => parseServerTime(created_at).getTime() || 0;
const oldestFirst = (one: NotifyMessage, other: NotifyMessage) =>
  timeOf(one) - timeOf(other) || one.id - other.id;

function renderCreditNotificationCardForItem({type}: NotifyMessage, onClose: () => void) {
  const reward = REWARDS.get(type);
  return reward && <CreditiNotificationCard {...reward} onClose={onClose} />;
}

/** The points that have arrived, the newest lowest. */
export function RewardNotices() {
  const {Colors} = useThemeContext();
  const notices = useCreditContext(credits => credits.notifyMessages);
  const readNotifyMessage = useCreditContext(credits => credits.readNotifyMessage);
  const clearNotifyMessages = useCreditContext(credits => credits.clearNotifyMessages);
  const ordered = useMemo(() => [...notices].sort(oldestFirst), [notices]);
  const [isClearing, setIsClearing] = useState(false);
  if (notices.length === 0) return null;

  async function clearAll() {
    setIsClearing(true);
    await Promise.allSettled(notices.map(({id}) => readNotifyMessage(id)));
    clearNotifyMessages();
    setIsClearing(false);
  }

  return (
    <>
      <ScrollView style={styles.list} contentContainerStyle={styles.cards}>
        {ordered.map(notice => (
          <Notice key={notice.id} notice={notice} />
        ))}
      </ScrollView>
      <GeneralPressable
        disabled={isClearing}
        onPress={() => void clearAll()}
        style={[styles.clear, {backgroundColor: Colors.BG_1}]}
      >
        <Text style={[styles.clearText, {color: Colors.TEXT_1}]}>清除全部通知</Text>
      </GeneralPressable>
    </>
  );
}

function Notice({notice}: {notice: NotifyMessage}) {
  const readNotifyMessage = useCreditContext(credits => credits.readNotifyMessage);
  const [isLeaving, setIsLeaving] = useState(false);

  useEffect(() => {
    if (!isLeaving) return;
    // One that the backend keeps is still listed afterwards, and opens up again.
    const timer = setTimeout(
      () => readNotifyMessage(notice.id).finally(() => setIsLeaving(false)),
      COLLAPSE_MS,
    );
    return () => clearTimeout(timer);
  }, [isLeaving, notice.id, readNotifyMessage]);

  const card = renderCreditNotificationCardForItem(notice, () => setIsLeaving(true));
  return card && <CreditSidebarNotifyRow isLeaving={isLeaving}>{card}</CreditSidebarNotifyRow>;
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
