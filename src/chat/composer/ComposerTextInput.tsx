import {useState, type Ref} from 'react';
import {
  StyleSheet,
  Text,
  TextInput,
  View,
  type LayoutChangeEvent,
  type TextInputInstance,
  type TextInputKeyPressEvent,
} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms, NO_OUTLINE} from '@/ui/tokens';

type ComposerTextInputProps = {
  text: string;
  onChangeText: (text: string) => void;
  onKeyPress: (event: TextInputKeyPressEvent) => void;
  onFocus: () => void;
  onBlur?: () => void;
  label?: string;
  placeholder?: string;
  maxHeight?: number;
  ref?: Ref<TextInputInstance>;
};

const LINE_HEIGHT = ms(20);
const PADDING = ms(8);

/** The copy has the same width and letters, so its height is what the field needs. */
const heightBeside = (copyHeight: number) => copyHeight - 14 + ms(16);

/** Grows with its text up to a limit and scrolls inside from there on. */
export function ComposerTextInput({
  text,
  label = '输入问题',
  placeholder = '现在就开始吧，输入公司名试试！',
  maxHeight = 200,
  ...field
}: ComposerTextInputProps) {
  const {Colors} = useThemeContext();
  // Mostly it holds a single line, and then nothing moves once the copy is measured.
  const [height, setHeight] = useState(heightBeside(LINE_HEIGHT + 2 * PADDING));
  const followCopy = ({nativeEvent}: LayoutChangeEvent) =>
    setHeight(Math.min(heightBeside(nativeEvent.layout.height), maxHeight));

  return (
    <View style={styles.box}>
      <Text
        aria-hidden
        importantForAccessibility="no-hide-descendants"
        onLayout={followCopy}
        style={[styles.text, styles.copy, {maxHeight}]}
      >
        {/* On a narrow screen the placeholder takes two lines. A last line without a letter would not count. */}
        {text.endsWith('\n') ? `${text} ` : text || placeholder}
      </Text>
      <TextInput
        {...field}
        value={text}
        multiline
        numberOfLines={1}
        autoComplete="off"
        accessibilityLabel={label}
        placeholder={placeholder}
        placeholderTextColor={Colors.TEXT_3}
        style={[styles.text, styles.field, {color: Colors.TEXT_1, maxHeight, height}]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {flex: 1, justifyContent: 'center'},
  text: {
    fontSize: ms(16),
    lineHeight: LINE_HEIGHT,
    paddingVertical: PADDING,
    paddingHorizontal: 0,
  },
  copy: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    opacity: 0,
    pointerEvents: 'none',
  },
  field: {
    textAlignVertical: 'top',
    includeFontPadding: false,
    ...NO_OUTLINE,
  },
});
