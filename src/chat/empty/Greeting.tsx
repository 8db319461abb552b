import {Image, StyleSheet, View} from 'react-native';
import Svg, {Defs, LinearGradient, Stop, Text as SvgText} from 'react-native-svg';
import {getLocalImageSource} from '@/core/images';
import {ms, palette} from '@/ui/tokens';

const TITLE = '嗨，我是外贸专家Tessaly';
const TITLE_WIDTH = ms(290);
const TITLE_SIZE = ms(24);
const TITLE_HEIGHT = Math.ceil(TITLE_SIZE * 1.6);

/** The assistant introduces itself. */
export function Greeting() {
  return (
    <View style={styles.row}>
      <Image source={getLocalImageSource('tessaly/tessaly_220_2x.png')} style={styles.avatar} />
      <View accessible role="heading" aria-label={TITLE} style={styles.title}>
        <Svg
          width="100%"
          height="100%"
          viewBox={`0 0 ${TITLE_WIDTH} ${TITLE_HEIGHT}`}
          preserveAspectRatio="xMinYMid meet"
        >
          <Defs>
            <LinearGradient id="greeting" x1="0%" y1="50%" x2="100%" y2="48.25%">
              <Stop offset="0.03%" stopColor={palette.brand_1} />
              <Stop offset="50.03%" stopColor={palette.credit_blue} />
              <Stop offset="100.03%" stopColor={palette.pink} />
            </LinearGradient>
          </Defs>
          <SvgText
            x={0}
            y={TITLE_HEIGHT / 2 + TITLE_SIZE / 3}
            fontSize={TITLE_SIZE}
            fontWeight="700"
            fill="url(#greeting)"
          >
            {TITLE}
          </SvgText>
        </Svg>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 12},
  avatar: {width: ms(37.575), height: ms(37.5)},
  // Smaller on a narrow screen, and never cut.
  title: {flexShrink: 1, width: TITLE_WIDTH, height: TITLE_HEIGHT},
});
