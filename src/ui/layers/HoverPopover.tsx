import {useEffect, useState, type ComponentProps} from 'react';
import {View, type StyleProp, type ViewStyle} from 'react-native';
import {useEscape} from '@/device/input/keys';
import {GeneralPopover} from './GeneralPopover';

// Time to cross the gap between the anchor and its panel.
const LINGER_MS = 150;

type HoverPopoverProps = Omit<
  ComponentProps<typeof GeneralPopover>,
  'visible' | 'onOpenChange' | 'isPassive'
> & {
  /** Of the box around the anchor. */
  style?: StyleProp<ViewStyle>;
};

/** A panel that shows while the pointer rests on its anchor or on itself, or the keyboard's focus is there. */
export function HoverPopover({style, ...popover}: HoverPopoverProps) {
  const [phase, setPhase] = useState<'closed' | 'open' | 'left'>('closed');
  const open = () => setPhase('open');
  const leave = () => setPhase(now => (now === 'open' ? 'left' : now));
  const close = () => setPhase('closed');

  useEffect(() => {
    if (phase !== 'left') return;
    const timer = setTimeout(() => setPhase('closed'), LINGER_MS);
    return () => clearTimeout(timer);
  }, [phase]);
  useEscape(phase !== 'closed', close);

  return (
    <View style={style} onPointerEnter={open} onPointerLeave={leave} onFocus={open} onBlur={leave}>
      <GeneralPopover {...popover} isPassive visible={phase !== 'closed'} onOpenChange={close} />
    </View>
  );
}
