import {memo, useEffect, useRef, useState, type ComponentRef} from 'react';
import {StyleSheet, View} from 'react-native';
import {useCreditContext} from '@/state/credits/CreditProvider';
import {onFirstTouch} from '../../onFirstTouch';
import {RewardNotices} from './RewardNotices';
import {UpdateNotice} from './UpdateNotice';

/** What waits for the user at the lower left, over the list or the page. */
export const FloatingStack = memo(function FloatingStack({isPanelShown}: {isPanelShown: boolean}) {
  const newest = useCreditContext(({notifyMessages}) => Math.max(...notifyMessages.map(({id}) => id)));
  return (
    <View style={[styles.stack, isPanelShown ? styles.overPanel : styles.overPage]}>
      <UpdateNotice />
      {isPanelShown ? <RewardNotices /> : <RewardsOverPage key={newest} />}
    </View>
  );
});

/** Over a page the cards would cover what is read or written: a press beside them hides them until the next list. */
function RewardsOverPage() {
  const place = useRef<ComponentRef<typeof View>>(null);
  const [isInTheWay, setIsInTheWay] = useState(false);
  useEffect(() => {
    const isOutside = (target: Node) => !(place.current as unknown as HTMLElement).contains(target);
    return onFirstTouch(() => setIsInTheWay(true), isOutside);
  }, []);
  return (
    !isInTheWay && (
      <View ref={place} style={styles.rewards}>
        <RewardNotices />
      </View>
    )
  );
}

const styles = StyleSheet.create({
  stack: {
    position: 'absolute',
    top: 56,
    bottom: 30,
    left: 74,
    zIndex: 100,
    justifyContent: 'flex-end',
    gap: 8,
    pointerEvents: 'box-none',
  },
  rewards: {flexShrink: 1, gap: 8, pointerEvents: 'box-none'},
  overPanel: {right: 26, maxWidth: 560},
  overPage: {width: 420},
});
