import type {PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {EdgeButton} from './EdgeButton';
import {useEdgeScroll} from './useEdgeScroll';

/** The cards side by side. Where they do not fit it opens on the last, with one button to the other end. */
export function PlanRow({children}: PropsWithChildren) {
  const {scroller, scrollProps, isOverflowing, edgeButton} = useEdgeScroll({opensAtEnd: true});
  return (
    <View style={styles.frame}>
      <ScrollView ref={scroller} {...scrollProps} contentContainerStyle={styles.row}>
        {children}
      </ScrollView>
      {isOverflowing && <EdgeButton {...edgeButton} size={48} inset={12} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {alignSelf: 'stretch', justifyContent: 'center'},
  row: {flexGrow: 1, justifyContent: 'center', gap: 24, paddingHorizontal: 24},
});
