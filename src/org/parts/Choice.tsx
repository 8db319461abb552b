import type {ReactNode} from 'react';
import {StyleSheet, type StyleProp, type ViewStyle} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {Line} from './Line';

export interface Option<Value> {
  value: Value;
  label: string;
}

interface ChoiceProps {
  role: 'tab' | 'radio' | 'option';
  label: string;
  isChosen: boolean;
  onPress: () => void;
  textColor: string;
  icon?: ReactNode;
  /** The first entry has the corners. */
  style: StyleProp<ViewStyle>[];
}

/** One of several tabs, chips or entries, of which one is chosen. */
export function Choice({role, label, isChosen, onPress, textColor, icon, style}: ChoiceProps) {
  return (
    <GeneralPressable
      role={role}
      {...(role === 'radio' ? {'aria-checked': isChosen} : {'aria-selected': isChosen})}
      onPress={onPress}
      style={[...style, styles.choice]}
    >
      {icon}
      <Line numberOfLines={1} color={textColor} isBold={isChosen}>
        {label}
      </Line>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({choice: {flexDirection: 'row', alignItems: 'center', gap: 6}});
