import {useEffect, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {EdgeButton} from './EdgeButton';
import {useEdgeScroll} from './useEdgeScroll';

/** The cards side by side. Where they do not fit it opens on the last, with one button to the other end. */
export function PlanRow({children}: PropsWithChildren) {
  const {scroller, scrollProps, isOverflowing, edgeButton} = useEdgeScroll();

  useEffect(() => {
    if (!isOverflowing) return;
    const frame = requestAnimationFrame(() => scroller.current?.scrollToEnd({animated: false}));
    return () => cancelAnimationFrame(frame);
  }, [isOverflowing, scroller]);

  return (
    <View style={styles.frame}>
      <ScrollView ref={scroller} {...scrollProps} contentContainerStyle={styles.row}>
        {children}
      </ScrollView>
      {isOverflowing && <EdgeButton {...edgeButton} size={48} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {alignSelf: 'stretch', justifyContent: 'center'},
  row: {flexGrow: 1, justifyContent: 'center', gap: 24, paddingHorizontal: 24},
});
