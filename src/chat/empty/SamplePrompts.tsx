import {useEffect, useState} from 'react';
import {Animated, StyleSheet, Text, View} from 'react-native';
import {HAS_NATIVE_ANIMATIONS} from '@/device/system';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {ms} from '@/ui/tokens';
import {drawSamplePrompts} from './samplePrompts';

const ENTRANCE_STEP_MS = 60;

/** Three questions that ask themselves when pressed. Hidden, they keep their room. */
export function SamplePrompts({isVisible, isCentered = false}: {isVisible: boolean; isCentered?: boolean}) {
  const [prompts] = useState(drawSamplePrompts);
  const [height, setHeight] = useState(0);
  const entrances = useEntrances(prompts.length, isVisible);
  return (
    <View style={{minHeight: height}}>
      {isVisible && (
        <View
          style={[styles.prompts, isCentered && styles.centered]}
          onLayout={({nativeEvent}) => setHeight(nativeEvent.layout.height)}
        >
          {prompts.map((prompt, position) => (
            <Animated.View key={prompt} style={[styles.prompt, entranceStyle(entrances[position])]}>
              <PromptCard prompt={prompt} isCentered={isCentered} />
            </Animated.View>
          ))}
        </View>
      )}
    </View>
  );
}

function PromptCard({prompt, isCentered}: {prompt: string; isCentered: boolean}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      style={[styles.card, {backgroundColor: Colors.GLASS_1, borderColor: Colors.BORDER_1}]}
      onPress={() => emitCrossPlatformEvent('sendPrebuildPrompt', {prompt})}
    >
      <Text style={[styles.text, isCentered && styles.centeredText, {color: Colors.TEXT_1}]}>{prompt}</Text>
    </GeneralPressable>
  );
}

/** One value for each prompt, 0 before and 1 after it has come in. */
function useEntrances(count: number, isVisible: boolean): Animated.Value[] {
  const [values] = useState(() => Array.from({length: count}, () => new Animated.Value(0)));
  useEffect(() => {
    if (!isVisible) return;
    for (const value of values) value.setValue(0);
    const entrance = Animated.stagger(
      ENTRANCE_STEP_MS,
      values.map(value =>
        Animated.spring(value, {
          toValue: 1,
          damping: 16,
          stiffness: 180,
          mass: 0.9,
          useNativeDriver: HAS_NATIVE_ANIMATIONS,
        }),
      ),
    );
    entrance.start();
    return () => entrance.stop();
  }, [isVisible, values]);
  return values;
}

const entranceStyle = (value: Animated.Value | undefined) =>
  value && {
    opacity: value,
    transform: [
      {translateY: value.interpolate({inputRange: [0, 1], outputRange: [12, 0]})},
      {scale: value.interpolate({inputRange: [0, 1], outputRange: [0.96, 1]})},
    ],
  };

const styles = StyleSheet.create({
  prompts: {flexDirection: 'row', flexWrap: 'wrap', gap: 12},
  centered: {justifyContent: 'center'},
  centeredText: {textAlign: 'center'},
  prompt: {maxWidth: '100%'},
  card: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 8,
    borderWidth: StyleSheet.hairlineWidth,
    boxShadow: '0 2px 8px rgba(15, 17, 21, 0.04)',
  },
  text: {fontSize: ms(13), lineHeight: 20},
});
