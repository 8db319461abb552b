import {useState, type ComponentProps} from 'react';
import {StyleSheet, View} from 'react-native';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';

interface AnchoredPopoverProps extends Omit<ComponentProps<typeof GeneralPopover>, 'children'> {
  /** The part of the row that the panel stands at; without a width, all of it from the right edge on. */
  anchor: {top: number; right: number; height: number; width?: number};
}

/**
 * A panel at a row, drawn beside the row's content and not around it: what happens in a panel reaches every view
 * around it, so the row would take the pointer on the panel's backdrop for its own.
 */
export function AnchoredPopover({anchor: {height, ...place}, ...popover}: AnchoredPopoverProps) {
  // Most rows never open theirs. One that did stays, to fade out and give the focus back.
  const [wasShown, setWasShown] = useState(false);
  if (popover.visible && !wasShown) setWasShown(true);
  if (!wasShown) return null;
  return (
    <View style={[styles.anchor, place, place.width === undefined && styles.whole]}>
      <GeneralPopover {...popover}>
        <View style={{height}} />
      </GeneralPopover>
    </View>
  );
}

const styles = StyleSheet.create({
  anchor: {position: 'absolute', pointerEvents: 'none'},
  whole: {left: 0},
});
