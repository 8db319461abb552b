import {Mail, Plus} from 'lucide-react-native';
import {useState} from 'react';
import {Animated, StyleSheet, Text} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPopover} from '@/ui/layers/GeneralPopover';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useOpenness} from './useOpenness';

export function PlusMenu({onManage}: {onManage: () => void}) {
  const {Colors} = useThemeContext();
  const [phase, setPhase] = useState<'open' | 'dismissed' | 'chosen'>('dismissed');
  const {openness, isPresent} = useOpenness(
    phase === 'open',
    200,
    150,
    () => phase === 'chosen' && onManage(),
  );
  const scale = openness.interpolate({inputRange: [0, 1], outputRange: [0.9, 1]});

  return (
    <GeneralPopover
      visible={isPresent}
      onOpenChange={() => setPhase('dismissed')}
      placement="bottom-end"
      content={
        <Animated.View role="menu" style={[styles.menu, {opacity: openness, transform: [{scale}]}]}>
          <GeneralPressable role="menuitem" onPress={() => setPhase('chosen')} style={styles.entry}>
            <Mail size={18} color={Colors.TEXT_1} />
            <Text style={[styles.text, {color: Colors.TEXT_1}]}>管理邮箱</Text>
          </GeneralPressable>
        </Animated.View>
      }
    >
      <GeneralPressable
        aria-label="更多"
        hitSlop={6}
        onPress={() => setPhase('open')}
        style={[styles.button, {backgroundColor: Colors.BG_3}]}
      >
        <Plus size={20} color={Colors.TEXT_1} />
      </GeneralPressable>
    </GeneralPopover>
  );
}

const styles = StyleSheet.create({
  button: {width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center'},
  menu: {borderRadius: 12, backgroundColor: '#ffffff', boxShadow: '0 4px 20px rgba(15, 17, 21, 0.16)'},
  entry: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: 48,
    paddingHorizontal: 16,
    borderRadius: 12,
  },
  text: {fontSize: 15},
});
