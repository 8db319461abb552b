import {LinearGradient} from 'expo-linear-gradient';
import type {PropsWithChildren} from 'react';
import {StyleSheet, View} from 'react-native';
import {isForeignChat} from '@/state/workspace/chats/isForeignChat';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useResponsive} from '@/ui/responsive';
import {ms, palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {isLowWindow} from '@/ui/useIsCompact';
import {useIsPainted} from '@/ui/useIsPainted';
import {AdministratorPanel} from './AdministratorPanel';
import {COLUMN_WIDTH} from './measures';

interface ComposerPlaceProps {
  isHidden: boolean;
  isChatEmpty: boolean;
  /** Under the greeting of a wide window, instead of floating over the messages. */
  isUnderGreeting: boolean;
  onHeightChange: (height: number) => void;
}

/**
 * Where the composer stands. It moves by style alone: the first question of a chat replaces the greeting while
 * the composer still waits for the chat to be created. Somebody else's chat can only be read.
 */
export function ComposerPlace({
  isHidden,
  isChatEmpty,
  isUnderGreeting,
  onHeightChange,
  children,
}: PropsWithChildren<ComposerPlaceProps>) {
  const spaceBelow = Math.max(useInsets().bottom, ms(12));
  // The messages come first, the composer right behind them.
  const isReady = useIsPainted(isChatEmpty);
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  const isForeign = useNavigationContext(isForeignChat);
  const isLow = useResponsive(isLowWindow);
  const place = isUnderGreeting ? (isLow ? styles.atEnd : styles.underGreeting) : styles.floating;
  const isShown = isReady && (isAdmin || !(isHidden || isForeign));
  if (!isShown) return isUnderGreeting ? <View style={place} /> : null;
  return (
    <View style={place}>
      {/* As high in one place as in another: a size may be told only after the composer has moved or gone. */}
      <View
        onLayout={({nativeEvent}) => onHeightChange(nativeEvent.layout.height)}
        style={[styles.column, {paddingBottom: spaceBelow}]}
      >
        {!isUnderGreeting && <Ground />}
        {isAdmin && !isUnderGreeting && <AdministratorPanel />}
        {/* Kept while an administrator reads: it carries the answer on. */}
        <View style={isAdmin ? styles.hidden : styles.open}>{children}</View>
      </View>
    </View>
  );
}

const FADE = ['rgba(249, 250, 251, 0)', palette.bg_2] as const;

/**
 * The messages fade out behind the composer's top line. It ends exactly at the window's edge: anything beyond
 * would let a browser scroll the whole window to a focused control, and its header out of sight.
 */
function Ground() {
  return (
    <View style={styles.ground}>
      <LinearGradient colors={FADE} style={styles.fade} />
      <View style={styles.solid} />
    </View>
  );
}

const styles = StyleSheet.create({
  floating: {position: 'absolute', left: 0, right: 0, bottom: 0, zIndex: 20, pointerEvents: 'box-none'},
  // High enough to leave the corner below it to the offers.
  underGreeting: {flexGrow: 1, flexBasis: '40%', flexShrink: 0, minHeight: 312, pointerEvents: 'box-none'},
  atEnd: {flexShrink: 0, pointerEvents: 'box-none'},
  column: {alignSelf: 'center', width: '100%', maxWidth: COLUMN_WIDTH, pointerEvents: 'box-none'},
  // Leaves the window's scroll bar free.
  ground: {position: 'absolute', left: 8, right: 8, top: -24, bottom: 0, pointerEvents: 'none'},
  fade: {height: 36},
  solid: {flex: 1, backgroundColor: palette.bg_2},
  open: {pointerEvents: 'box-none'},
  hidden: {display: 'none'},
});
