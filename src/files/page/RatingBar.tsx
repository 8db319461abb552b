import ThumbsDown from 'lucide-react-native/icons/thumbs-down';
import ThumbsUp from 'lucide-react-native/icons/thumbs-up';
import {StyleSheet, Text, View, type StyleProp, type ViewStyle} from 'react-native';
import type {MessageRating} from '@/api/messages';
import {FROSTED_GLASS} from '@/device/views/frostedGlass';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';

interface RatingBarProps {
  rating: MessageRating | null | undefined;
  onLike: () => void;
  onDislike: () => void;
}

const QUESTION = '觉得报告还不错？或者有什么建议或意见？';

/** Floats over the end of a report and asks what the user thinks of it. */
export function RatingBar(props: RatingBarProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  return (
    <View style={[styles.place, {bottom: 16 + bottom}]}>
      <View style={[styles.card, {backgroundColor: Colors.BG_1}]}>
        <Text style={[styles.question, {color: Colors.TEXT_1}]}>{QUESTION}</Text>
        <RatingButtons {...props} style={styles.buttons} />
      </View>
    </View>
  );
}

/** The same in one line, for a wide window. */
export function WideRatingBar(props: RatingBarProps) {
  const {Colors} = useThemeContext();
  return (
    <View style={[styles.place, {bottom: 16}]}>
      <View style={[styles.line, FROSTED_GLASS, {borderColor: Colors.BORDER_1}]}>
        <Text style={[styles.wideQuestion, {color: Colors.TEXT_2}]}>{QUESTION}</Text>
        <RatingButtons {...props} style={styles.wideButtons} />
      </View>
    </View>
  );
}

function RatingButtons({rating, onLike, onDislike, style}: RatingBarProps & {style: StyleProp<ViewStyle>}) {
  const {Colors} = useThemeContext();
  // The colours are those while the file has this rating.
  const buttons = [
    {value: 'LIKE', label: '赞', Thumb: ThumbsUp, ink: Colors.BRAND_1, surface: Colors.BRAND_10},
    {value: 'DISLIKE', label: '踩', Thumb: ThumbsDown, ink: Colors.RED, surface: Colors.RED_THUMBS_DOWN},
  ];
  return (
    <View style={style}>
      {buttons.map(({value, label, Thumb, ink, surface}) => {
        const isOn = value === rating;
        const color = isOn ? ink : Colors.TEXT_1;
        return (
          <GeneralPressable
            key={value}
            aria-pressed={isOn}
            hitSlop={4}
            onPress={value === 'LIKE' ? onLike : onDislike}
            style={[
              styles.button,
              isOn ? {backgroundColor: surface, borderColor: surface} : {borderColor: Colors.BORDER_2},
            ]}
          >
            <Thumb size={ms(20)} color={color} fill={isOn ? color : 'none'} strokeWidth={1.6} />
            <Text style={[styles.label, {color}]}>{label}</Text>
          </GeneralPressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  place: {position: 'absolute', left: 0, right: 0, alignItems: 'center', pointerEvents: 'box-none'},
  card: {
    width: ms(351),
    maxWidth: '90%',
    gap: ms(6),
    paddingHorizontal: ms(12),
    paddingVertical: ms(8),
    borderRadius: ms(16),
    boxShadow: '0 4px 20px rgba(15, 17, 21, 0.12)',
  },
  question: {fontSize: font.xs, lineHeight: ms(18), textAlign: 'center'},
  buttons: {flexDirection: 'row', gap: ms(12)},
  line: {
    width: 432,
    maxWidth: '94%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 8,
    borderWidth: 1,
    borderRadius: 16,
    backgroundColor: 'rgba(255, 255, 255, 0.78)',
    boxShadow: '0 4px 20px rgba(15, 17, 21, 0.1)',
  },
  wideQuestion: {flex: 1, fontSize: 13, lineHeight: 18, textAlign: 'center'},
  wideButtons: {width: 136, flexDirection: 'row', gap: 8},
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: ms(6),
    minHeight: 36,
    borderWidth: 1,
    borderRadius: ms(12),
  },
  label: {fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
});
