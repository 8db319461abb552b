import Mail from 'lucide-react-native/icons/mail';
import Plus from 'lucide-react-native/icons/plus';
import {useState} from 'react';
import {Animated} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {IconButton} from '@/ui/controls/IconButton';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {MenuEntry, POPOVER_PANEL} from '@/ui/layers/Menu';
import {useOpenness} from '@/ui/useOpenness';

export function PlusMenu({onManage}: {onManage: () => void}) {
  const {Colors} = useThemeContext();
  const [phase, setPhase] = useState<'open' | 'dismissed' | 'chosen'>('dismissed');
  const {openness, isPresent} = useOpenness(phase === 'open', {
    openMs: 200,
    closeMs: 150,
    onClosed: () => phase === 'chosen' && onManage(),
  });
  const scale = openness.interpolate({inputRange: [0, 1], outputRange: [0.9, 1]});

  return (
    <GeneralPopover
      visible={isPresent}
      onOpenChange={() => setPhase('dismissed')}
      placement="bottom-end"
      content={
        <Animated.View role="menu" style={[POPOVER_PANEL, {opacity: openness, transform: [{scale}]}]}>
          <MenuEntry isForFinger icon={Mail} label="管理邮箱" onPress={() => setPhase('chosen')} />
        </Animated.View>
      }
    >
      <IconButton
        size={32}
        aria-label="更多"
        hitSlop={6}
        onPress={() => setPhase('open')}
        style={{backgroundColor: Colors.BG_3}}
      >
        <Plus size={20} color={Colors.TEXT_1} />
      </IconButton>
    </GeneralPopover>
  );
}
