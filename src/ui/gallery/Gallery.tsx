import {ScrollView, StyleSheet, View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ToastHost} from '@/ui/ToastHost';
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

/** Every component of the kit in all its states, on one page for those who work on it. */
export function Gallery() {
  return (
    <SafeAreaProvider>
      <ColorThemeProvider>
        <View style={styles.page}>
          <ScrollView contentContainerStyle={styles.content}>
            <ColorSamples />
            <TextSamples />
            <PressableSamples />
            <ButtonSamples />
            <InputSamples />
            <HeaderSamples />
            <LoadingSamples />
            <DialogSamples />
            <PopoverSamples />
            <ScrollerSamples />
            <FullScreenSamples />
          </ScrollView>
          <ToastHost />
        </View>
      </ColorThemeProvider>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: '#EFF2F5'},
  content: {gap: 16, padding: 16, maxWidth: 1280, width: '100%', alignSelf: 'center'},
});
