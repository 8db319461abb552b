import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useRef, useState, type ComponentRef, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import type {MarkdownTheme} from '../theme';

interface TableScrollerProps {
  theme: MarkdownTheme;
  viewportWidth: number;
  contentWidth: number;
}

/** Scrolls sideways, by hand or with the buttons at its edges. Scrolling does not draw the columns again. */
export function TableScroller(props: PropsWithChildren<TableScrollerProps>) {
  const {theme, viewportWidth, contentWidth, children} = props;
  const scroller = useRef<ComponentRef<typeof ScrollView>>(null);
  const [offset, setOffset] = useState(0);
  const end = Math.max(0, contentWidth - viewportWidth);

  const step = (direction: 1 | -1) => {
    const wanted = offset + direction * Math.max(120, 0.75 * viewportWidth);
    const x = Math.min(Math.max(0, wanted), end);
    scroller.current?.scrollTo({x, animated: true});
    setOffset(x);
  };

  return (
    <View style={styles.box}>
      <ScrollView
        ref={scroller}
        horizontal
        directionalLockEnabled
        nestedScrollEnabled
        keyboardShouldPersistTaps="handled"
        scrollEventThrottle={16}
        showsHorizontalScrollIndicator={false}
        onScroll={event => setOffset(event.nativeEvent.contentOffset.x)}
      >
        {children}
      </ScrollView>
      {end > 1 && (
        <>
          <StepButton direction="left" isEnabled={offset > 1} theme={theme} onPress={() => step(-1)} />
          <StepButton direction="right" isEnabled={offset < end - 1} theme={theme} onPress={() => step(1)} />
        </>
      )}
    </View>
  );
}

interface StepButtonProps {
  direction: 'left' | 'right';
  isEnabled: boolean;
  theme: MarkdownTheme;
  onPress: () => void;
}

function StepButton({direction, isEnabled, theme, onPress}: StepButtonProps) {
  const Chevron = direction === 'left' ? ChevronLeft : ChevronRight;
  return (
    <View style={[styles.edge, {[direction]: 4}]}>
      <GeneralPressable
        aria-label={direction === 'left' ? '向左滚动表格' : '向右滚动表格'}
        hoverType="opacity"
        disabled={!isEnabled}
        // Not even faintly: at the start of a table its chevron makes "< 79" of a 79.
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
}

const styles = StyleSheet.create({
  box: {flex: 1, minWidth: 0},
  edge: {position: 'absolute', top: 0, bottom: 0, justifyContent: 'center', pointerEvents: 'box-none'},
  button: {
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
