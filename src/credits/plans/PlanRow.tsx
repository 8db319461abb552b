import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import {useEffect, useRef, useState, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View, type ScrollViewInstance} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';

const TOLERANCE = 2;

/** The cards side by side. Where they do not fit it opens on the last, with one button to the other end. */
export function PlanRow({children}: PropsWithChildren) {
  const {Colors} = useThemeContext();
  const scroller = useRef<ScrollViewInstance>(null);
  const [containerWidth, setContainerWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const [isAtStart, setIsAtStart] = useState(true);
  const isOverflowing = containerWidth > 0 && contentWidth - containerWidth > TOLERANCE;

  useEffect(() => {
    if (!isOverflowing) return;
    const frame = requestAnimationFrame(() => scroller.current?.scrollToEnd({animated: false}));
    return () => cancelAnimationFrame(frame);
  }, [isOverflowing]);

  const Chevron = isAtStart ? ChevronRight : ChevronLeft;
  return (
    <View style={styles.frame}>
      <ScrollView
        ref={scroller}
        horizontal
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        contentContainerStyle={styles.row}
        onLayout={event => setContainerWidth(event.nativeEvent.layout.width)}
        onContentSizeChange={setContentWidth}
        onScroll={event => setIsAtStart(event.nativeEvent.contentOffset.x <= TOLERANCE)}
      >
        {children}
      </ScrollView>
      {isOverflowing && (
        <GeneralPressable
          aria-label={isAtStart ? '向右查看套餐' : '向左查看套餐'}
          hoverType="opacity"
          onPress={() => scroller.current?.scrollTo({x: isAtStart ? contentWidth : 0})}
          style={[styles.edge, isAtStart ? styles.right : styles.left, {backgroundColor: Colors.TEXT_3}]}
        >
          <Chevron size={24} color={Colors.BG_1} />
        </GeneralPressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {alignSelf: 'stretch', justifyContent: 'center'},
  row: {flexGrow: 1, justifyContent: 'center', gap: 24, paddingHorizontal: 24},
  edge: {
    position: 'absolute',
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
  },
  left: {left: 12},
  right: {right: 12},
});
