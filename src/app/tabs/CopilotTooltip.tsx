import {StyleSheet, Text, View} from 'react-native';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useMobileNavigation} from '@/navigation/navigate';
import {colors} from '@/ui/designTokens';
import {palette} from '@/ui/tokens';
import {useTour} from '@/ui/tour/TourProvider';

const FIRST_STEP = 1;
/** The tour's closing step has nothing left to skip. */
const CLOSING_STEP = 8;

/** The body of the guided tour's bubbles. */
export function CopilotTooltip() {
  const step = useTour(tour => tour.currentStep);
  const isLastStep = useTour(tour => tour.isLastStep);
  const goToNext = useTour(tour => tour.goToNext);
  const goToPrevious = useTour(tour => tour.goToPrevious);
  const stop = useTour(tour => tour.stop);
  const navigation = useMobileNavigation();
  if (!step) return null;

  const goBack = () => {
    // This step stands on a screen of its own; the one before it is on the screen below.
    if (step.name === 'bind_inquirer') navigation.goBack();
    goToPrevious();
  };

  return (
    <View style={styles.card}>
      <Text style={styles.text}>{step.text}</Text>
      <View style={styles.actions}>
        {step.order !== FIRST_STEP && <Action label="上一步" style={styles.quiet} onPress={goBack} />}
        {step.order !== CLOSING_STEP && <Action label="跳过" onPress={stop} />}
        <Action label={isLastStep ? '完成' : '下一步'} onPress={isLastStep ? stop : goToNext} />
      </View>
    </View>
  );
}

function Action({label, style, onPress}: {label: string; style?: object; onPress: () => void}) {
  return (
    <GeneralPressable style={styles.action} onPress={onPress}>
      <Text style={[styles.label, style]}>{label}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  card: {
    maxWidth: 320,
    paddingHorizontal: 16,
    paddingTop: 16,
    paddingBottom: 4,
    borderRadius: 12,
    backgroundColor: palette.bg_1,
  },
  text: {fontSize: 14, lineHeight: 21, color: '#111827'},
  actions: {flexDirection: 'row', justifyContent: 'flex-end', gap: 12},
  action: {minWidth: 44, minHeight: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 8},
  label: {fontSize: 14, fontWeight: '600', color: colors.semantic.success[600]},
  quiet: {fontWeight: '400', color: '#6b7280'},
});
