import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useRef, useState, type ComponentRef, type PropsWithChildren} from 'react';
import {Pressable, ScrollView, StyleSheet, View} from 'react-native';
import type {MarkdownTheme} from './theme';

/** Scrolls sideways, by hand or with the buttons at its edges. Scrolling does not draw the columns again. */
export function TableScroller({theme, children}: PropsWithChildren<{theme: MarkdownTheme}>) {
  const scroller = useRef<ComponentRef<typeof ScrollView>>(null);
  const place = useRef({offset: 0, content: 0, viewport: 0});
  const [can, setCan] = useState({scroll: false, left: false, right: false});

  const update = (change: Partial<typeof place.current>) => {
    Object.assign(place.current, change);
    const {offset, content, viewport} = place.current;
    const end = Math.max(0, content - viewport);
    const next = {scroll: end > 1, left: offset > 1, right: offset < end - 1};
    setCan(old =>
      old.scroll === next.scroll && old.left === next.left && old.right === next.right ? old : next,
    );
  };
  const step = (direction: 1 | -1) => {
    const {offset, content, viewport} = place.current;
    const wanted = offset + direction * Math.max(120, 0.75 * viewport);
    const x = Math.min(Math.max(0, wanted), Math.max(0, content - viewport));
    scroller.current?.scrollTo({x, animated: true});
    update({offset: x});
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
        onScroll={event => update({offset: event.nativeEvent.contentOffset.x})}
        onContentSizeChange={content => update({content})}
        onLayout={event => update({viewport: event.nativeEvent.layout.width})}
      >
        {children}
      </ScrollView>
      {can.scroll && (
        <>
          <StepButton direction="left" isEnabled={can.left} theme={theme} onPress={() => step(-1)} />
          <StepButton direction="right" isEnabled={can.right} theme={theme} onPress={() => step(1)} />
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
      <Pressable
        role="button"
        aria-label={direction === 'left' ? '向左滚动表格' : '向右滚动表格'}
        disabled={!isEnabled}
        hitSlop={8}
        onPress={onPress}
        style={({pressed}) => [
          styles.button,
          {backgroundColor: theme.codeBackgroundColor, borderColor: theme.tableLightBorderColor},
          pressed && styles.pressed,
          !isEnabled && styles.disabled,
        ]}
      >
        <Chevron size={16} color={theme.textColor} />
      </Pressable>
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
  pressed: {opacity: 0.6},
  disabled: {opacity: 0.35},
});
