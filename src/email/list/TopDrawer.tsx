import type {PropsWithChildren, ReactNode} from 'react';
import {Animated, ScrollView, StyleSheet, Text, View, type DimensionValue} from 'react-native';
import {useOwnBackStep} from '@/device/input/systemBack';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Backdrop} from '@/ui/layers/Backdrop';
import {palette} from '@/ui/tokens';
import {useOpenness} from '@/ui/useOpenness';
import {MAIL_BLUE, MAIL_BLUE_TINT} from '../mailColors';

interface TopDrawerProps extends PropsWithChildren {
  isOpen: boolean;
  maxHeight: DimensionValue;
  onClose: () => void;
}

/** A list of choices that slides down from the top of its parent. */
export function TopDrawer({isOpen, maxHeight, onClose, children}: TopDrawerProps) {
  const {openness, isPresent} = useOpenness(isOpen, {openMs: 300, closeMs: 250});
  useOwnBackStep(onClose, useIsInFront() && isOpen);
  if (!isPresent) return null;

  const translateY = openness.interpolate({inputRange: [0, 1], outputRange: [-500, 0]});
  return (
    <View style={styles.area}>
      <Animated.View style={[styles.backdrop, {opacity: openness}]}>
        <Backdrop onPress={onClose} />
      </Animated.View>
      <Animated.View style={[styles.drawer, {maxHeight, transform: [{translateY}]}]}>
        <ScrollView role="menu" contentContainerStyle={styles.choices}>
          {children}
        </ScrollView>
      </Animated.View>
    </View>
  );
}

interface DrawerChoiceProps {
  text: string;
  isChosen: boolean;
  avatar?: ReactNode;
  onPress: () => void;
}

export function DrawerChoice({text, isChosen, avatar, onPress}: DrawerChoiceProps) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      role="menuitem"
      aria-current={isChosen || undefined}
      onPress={onPress}
      style={[styles.choice, isChosen && styles.chosen]}
    >
      {avatar}
      <Text numberOfLines={1} style={[styles.text, {color: isChosen && !avatar ? MAIL_BLUE : Colors.TEXT_1}]}>
        {text}
      </Text>
      {isChosen && <View style={styles.dot} />}
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  area: {...StyleSheet.absoluteFill, overflow: 'hidden'},
  backdrop: {...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.5)'},
  drawer: {
    borderBottomLeftRadius: 16,
    borderBottomRightRadius: 16,
    overflow: 'hidden',
    backgroundColor: palette.bg_1,
  },
  choices: {padding: 8},
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 12,
  },
  chosen: {backgroundColor: MAIL_BLUE_TINT},
  text: {flex: 1, fontSize: 15, lineHeight: 22},
  dot: {width: 8, height: 8, borderRadius: 4, backgroundColor: MAIL_BLUE},
});
