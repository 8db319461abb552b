import type {PropsWithChildren, ReactNode} from 'react';
import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useIsCompact} from '@/ui/useIsCompact';

const useMargin = () => ({paddingHorizontal: useIsCompact() ? 12 : 24});

interface PageFrameProps {
  titleBar?: ReactNode;
  maxWidth: number;
}

/** A centred column that fills the window's height, and scrolls where the window is too small for it. */
export function PageFrame({titleBar, maxWidth, children}: PropsWithChildren<PageFrameProps>) {
  const {Colors} = useThemeContext();
  const margin = useMargin();
  return (
    <View style={[styles.page, {backgroundColor: Colors.BG_1}]}>
      {titleBar && (
        <View style={[styles.bar, margin, {borderColor: Colors.BORDER_1}]}>
          <View style={[styles.centred, {maxWidth}]}>{titleBar}</View>
        </View>
      )}
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[styles.body, margin]}>
        <View style={[styles.centred, styles.column, {maxWidth}]}>{children}</View>
      </ScrollView>
    </View>
  );
}

/** A page's name, and its tools at the other end or, without room there, below it. */
export function TitleBar({title, children}: PropsWithChildren<{title: string}>) {
  const {Colors} = useThemeContext();
  return (
    <View style={styles.titleRow}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  bar: {minHeight: 48, justifyContent: 'center', borderBottomWidth: 1},
  centred: {width: '100%', alignSelf: 'center'},
  body: {flexGrow: 1, paddingVertical: 20},
  column: {flexGrow: 1, gap: 12},
  titleRow: {flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, paddingVertical: 7},
  title: {flexGrow: 1, fontSize: 16, lineHeight: 24, fontWeight: 'bold'},
});
