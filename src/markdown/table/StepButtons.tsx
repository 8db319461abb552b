import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {memo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useStableActions} from '@/ui/useStableActions';
import {clamp} from '@/core/clamp';
import type {MarkdownTheme} from '../theme';

interface StepButtonsProps {
  theme: MarkdownTheme;
  viewportWidth: number;
  contentWidth: number;
  /** How far the columns are scrolled. */
  offset: number;
  onStep: (offset: number) => void;
}

/**
 * The buttons at the edges of a table's scroller. One that leads nowhere does not show, not even faintly: at the
 * start of a table its chevron would make "< 79" of a 79. While a table grows they are not drawn again.
 */
export const StepButtons = memo(function StepButtons({
  theme,
  viewportWidth,
  contentWidth,
  offset,
  onStep,
}: StepButtonsProps) {
  const end = contentWidth - viewportWidth;
  const step = (direction: 1 | -1) =>
    onStep(clamp(offset + direction * Math.max(120, 0.75 * viewportWidth), 0, end));
  const {stepLeft, stepRight} = useStableActions({stepLeft: () => step(-1), stepRight: () => step(1)});
  if (end <= 1) return null;
  return (
    <>
      <StepButton direction="left" isEnabled={offset > 1} theme={theme} onPress={stepLeft} />
      <StepButton direction="right" isEnabled={offset < end - 1} theme={theme} onPress={stepRight} />
    </>
  );
});

interface StepButtonProps {
  direction: 'left' | 'right';
  isEnabled: boolean;
  theme: MarkdownTheme;
  onPress: () => void;
}

const StepButton = memo(function StepButton({direction, isEnabled, theme, onPress}: StepButtonProps) {
  // Once there it stays, unseen: it keeps the focus, and one press too many does not reach a link below it.
  const [wasEnabled, setWasEnabled] = useState(isEnabled);
  if (isEnabled && !wasEnabled) setWasEnabled(true);
  if (!wasEnabled) return null;

  const Chevron = direction === 'left' ? ChevronLeft : ChevronRight;
  return (
    <View style={[styles.edge, styles[direction]]}>
      <GeneralPressable
        aria-label={direction === 'left' ? '向左滚动表格' : '向右滚动表格'}
        hoverType="opacity"
        disabled={!isEnabled}
        disabledOpecity={0}
        hitSlop={8}
        onPress={onPress}
        style={[
          styles.button,
          {backgroundColor: theme.codeBackgroundColor, borderColor: theme.tableLightBorderColor},
        ]}
      >
        <Chevron size={16} color={theme.textColor} />
      </GeneralPressable>
    </View>
  );
});

const styles = StyleSheet.create({
  edge: {position: 'absolute', top: 0, bottom: 0, justifyContent: 'center', pointerEvents: 'box-none'},
  left: {left: 4},
  right: {right: 4},
  button: {
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
