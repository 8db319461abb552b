import {memo} from 'react';
import {StyleSheet, View} from 'react-native';
import {Moving} from '@/device/views/Moving';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {Box04, Mail, User01} from '@/ui/icons';
import {ms} from '@/ui/tokens';
import {Divider} from '../Divider';

const PERIOD_MS = 1200;

function SkeletonBar({width, delay = 0}: {width: number; delay?: number}) {
  const {Colors} = useThemeContext();
  const strip = Math.max(24, 0.4 * width);
  return (
    <View style={[styles.bar, {width, backgroundColor: Colors.BG_3}]}>
      <Moving
        motion={{
          axis: 'x',
          stops: [
            [0, -strip],
            [1, width],
          ],
          cycleMs: PERIOD_MS,
          delayMs: delay,
        }}
        style={[styles.strip, {width: strip, backgroundColor: Colors.BG_1}]}
      />
    </View>
  );
}

/** Stands for the companies that the assistant is looking for. */
export const CompanyGeneratingSkeletonCard = memo(function CompanyGeneratingSkeletonCard() {
  const {Colors} = useThemeContext();
  return (
    <View
      accessible
      role="status"
      aria-label="正在发现潜客"
      style={[styles.card, {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_1}]}
    >
      <View style={[styles.line, styles.spread]}>
        <View style={[styles.line, styles.shrinking]}>
          <SkeletonBar width={172} />
          <Divider />
          <SkeletonBar width={130} delay={100} />
        </View>
        <SkeletonBar width={70} delay={200} />
      </View>
      <View style={[styles.line, styles.wrapping]}>
        <View style={styles.fact}>
          <Box04 size={14} />
          <SkeletonBar width={136} delay={150} />
        </View>
        <Divider />
        <View style={styles.fact}>
          <User01 size={14} />
          <SkeletonBar width={81} delay={250} />
        </View>
        <Divider />
        <SkeletonBar width={102} delay={300} />
        <Divider />
        <View style={styles.fact}>
          <Mail size={13} color={Colors.TEXT_2} />
          <SkeletonBar width={27} delay={350} />
        </View>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  card: {gap: ms(12), padding: ms(12), borderWidth: 1, borderRadius: ms(12)},
  line: {flexDirection: 'row', alignItems: 'center', gap: 8},
  spread: {justifyContent: 'space-between'},
  shrinking: {flexShrink: 1},
  wrapping: {flexWrap: 'wrap'},
  fact: {flexDirection: 'row', alignItems: 'center', gap: 4},
  bar: {height: 20, borderRadius: 4, overflow: 'hidden', flexShrink: 1},
  strip: {height: 20, opacity: 0.55},
});
