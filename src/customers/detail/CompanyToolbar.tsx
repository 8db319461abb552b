import type {PropsWithChildren} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';

/** Holds a company's actions above its detail in a wide window. They go below the name before that is cut. */
export function CompanyToolbar({name, children}: PropsWithChildren<{name: string}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.bar, {borderColor: Colors.BORDER_1}]}>
      <Text numberOfLines={1} style={[styles.name, {color: Colors.TEXT_1}]}>
        {name}
      </Text>
      {!!children && <View style={styles.actions}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 16,
    rowGap: 4,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
  },
  name: {flexShrink: 1, fontSize: 16, lineHeight: 32, fontWeight: '600'},
  actions: {
    flexShrink: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 6,
    marginLeft: 'auto',
  },
});
