import type {PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';

/** Holds a company's actions below its detail, where a thumb reaches them. For others than the owner it is empty. */
export function CompanyActionBar({children}: PropsWithChildren) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const bar = {paddingBottom: bottom, backgroundColor: Colors.BG_1, borderTopColor: Colors.BORDER_1};
  return (
    <View style={[styles.bar, bar]}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.actions}>
        {children}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {minHeight: ms(56), borderTopWidth: 1},
  // Close together, so that a phone shows the edge of the fourth and with it that there is more.
  actions: {alignItems: 'center', gap: ms(6), paddingHorizontal: ms(16), paddingVertical: ms(10)},
});
