import {useEffect, useRef, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View, type ScrollViewInstance} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {ColorThemeProvider, useThemeContext} from '@/ui/ColorThemeProvider';
import {ToastHost} from '@/ui/layers/ToastHost';
import {
  ButtonSamples,
  ColorSamples,
  HeaderSamples,
  InputSamples,
  LoadingSamples,
  PressableSamples,
  TextSamples,
} from './controls';
import {DialogSamples, FullScreenSamples, PopoverSamples, ScrollerSamples} from './layers';
import {ListSamples} from './lists';
import {FlagSamples, IconSamples, MarkSamples} from './pictures';
import {ThemedSamples} from './themed';

/** The kit's controls, layers and pictures in their states, for those who work on them. Children stand above them. */
export function Gallery({children}: PropsWithChildren) {
  // The code inputs take the focus as they appear, and a moment later the browser has scrolled to them.
  const page = useRef<ScrollViewInstance>(null);
  useEffect(() => {
    const timer = setTimeout(() => page.current?.scrollTo({y: 0, animated: false}), 100);
    return () => clearTimeout(timer);
  }, []);

  return (
    <SafeAreaProvider>
      <ColorThemeProvider>
        <Page>
          <ScrollView ref={page} contentContainerStyle={styles.content}>
            {children}
            <ColorSamples />
            <TextSamples />
            <PressableSamples />
            <ButtonSamples />
            <InputSamples />
            <HeaderSamples />
            <ListSamples />
            <LoadingSamples />
            <DialogSamples />
            <PopoverSamples />
            <ScrollerSamples />
            <FullScreenSamples />
            <IconSamples />
            <FlagSamples />
            <MarkSamples />
            <ThemedSamples />
          </ScrollView>
          <ToastHost />
        </Page>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

function Page({children}: PropsWithChildren) {
  const {Colors} = useThemeContext();
  return <View style={[styles.page, {backgroundColor: Colors.BG_3}]}>{children}</View>;
}

const styles = StyleSheet.create({
  page: {flex: 1},
  content: {gap: 16, padding: 16, maxWidth: 1280, width: '100%', alignSelf: 'center'},
});
