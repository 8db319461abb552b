import type {PropsWithChildren} from 'react';
import {KeyboardAvoidingView, ScrollView, StyleSheet, View} from 'react-native';
import {IconButton} from '@/ui/controls/IconButton';
import {BlurViewWrapper} from '@/ui/layout/BlurViewWrapper';
import {LeftReturn} from '@/ui/icons';
import {useResponsive} from '@/ui/responsive';
import {TapAwayView} from '@/ui/layout/TapAwayView';
import {palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';

/** A white page with a way back; a tap beside its controls puts the keyboard away. */
export function SignInPage({onBack, children}: PropsWithChildren<{onBack: () => void}>) {
  const {top, bottom} = useInsets();
  const isMobileWeb = useResponsive(screen => screen.isMobileWeb);
  return (
    <TapAwayView style={styles.page}>
      <BlurViewWrapper style={{paddingTop: isMobileWeb ? 0 : top}}>
        <View style={styles.header}>
          <IconButton size={40} aria-label="返回" onPress={onBack} hitSlop={4}>
            <LeftReturn />
          </IconButton>
        </View>
      </BlurViewWrapper>
      <KeyboardAvoidingView behavior="padding" style={styles.rest}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          alwaysBounceVertical={false}
          contentContainerStyle={[styles.content, {paddingBottom: 24 + bottom}]}
        >
          {children}
        </ScrollView>
      </KeyboardAvoidingView>
    </TapAwayView>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1, backgroundColor: palette.bg_1},
  header: {height: 56, paddingHorizontal: 12, flexDirection: 'row', alignItems: 'center'},
  rest: {flex: 1},
  // A wide window reaches these screens by their addresses, and is not to stretch them.
  content: {
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 32,
    paddingTop: 24,
    gap: 24,
  },
});
