import type {PropsWithChildren} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {palette} from '@/ui/tokens';
import {PALETTE} from './site';

const TITLE = [
  ['像', PALETTE.ink],
  ['「资深外贸专家」', PALETTE.accent],
  ['的', PALETTE.ink],
  ['AI 智能助手', PALETTE.pink],
] as const;

/** Tessaly sits on the card that says what she does; the downloads go into that card. */
export function Showcase({isSmall, children}: PropsWithChildren<{isSmall: boolean}>) {
  const sizes = isSmall ? small : large;
  return (
    <View role="main" style={styles.showcase}>
      <View style={[styles.seat, sizes.picture]}>
        <Image
          source={getLocalImageSource('tessaly/fatTessaly_3x.png')}
          aria-label="Tessaly"
          resizeMode="contain"
          style={styles.picture}
        />
      </View>
      <View style={[styles.card, sizes.card]}>
        {/* Breaks between its runs only: a browser would part Chinese words anywhere. */}
        <View role="heading" aria-level={1} style={styles.title}>
          {TITLE.map(([text, color]) => (
            <Text key={text} style={[styles.run, sizes.title, {color}]}>
              {text}
            </Text>
          ))}
        </View>
        <Text style={[styles.subtitle, sizes.subtitle]}>
          仅需用对话描述需求，AI 即与您一起思考、给判断、定打法并推动落地。
        </Text>
        <View style={styles.offer}>{children}</View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  showcase: {flexGrow: 1, alignItems: 'center'},
  seat: {width: '100%', zIndex: 1, pointerEvents: 'none'},
  picture: {width: '100%', height: '100%'},
  card: {
    width: '100%',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: palette.white,
    backgroundColor: 'rgba(255, 255, 255, 0.72)',
    boxShadow: '0 20px 60px rgba(42, 191, 169, 0.14)',
  },
  title: {alignSelf: 'stretch', flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center'},
  run: {fontWeight: 'bold'},
  subtitle: {textAlign: 'center', color: PALETTE.secondary},
  offer: {alignSelf: 'stretch', alignItems: 'center', gap: 16},
});

const small = StyleSheet.create({
  picture: {maxWidth: 360, height: 320, marginBottom: -42},
  card: {maxWidth: 360, padding: 24, paddingTop: 54, borderRadius: 24},
  title: {fontSize: 24, lineHeight: 34},
  subtitle: {marginTop: 10, marginBottom: 24, fontSize: 14, lineHeight: 22},
});

const large = StyleSheet.create({
  picture: {maxWidth: 500, height: 440, marginBottom: -58},
  card: {maxWidth: 860, padding: 40, paddingTop: 76, borderRadius: 32},
  title: {fontSize: 46, lineHeight: 58},
  subtitle: {marginTop: 12, marginBottom: 32, fontSize: 16, lineHeight: 28},
});
