import {ThumbsDown, ThumbsUp, type LucideIcon} from 'lucide-react-native';
import {StyleSheet, Text, View} from 'react-native';
import type {MessageRating} from '@/api/messages';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';

interface RatingBarProps {
  rating: MessageRating | null | undefined;
  onLike: () => void;
  onDislike: () => void;
}

/** Floats over the end of a report and asks what the user thinks of it. */
export function RatingBar({rating, onLike, onDislike}: RatingBarProps) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  return (
    <View style={[styles.place, {bottom: 16 + bottom}]}>
      <View style={[styles.card, {backgroundColor: Colors.BG_1}]}>
        <Text style={[styles.question, {color: Colors.TEXT_1}]}>觉得报告还不错？或者有什么建议或意见？</Text>
        <View style={styles.buttons}>
          <RatingButton
            icon={ThumbsUp}
            label="赞"
            isOn={rating === 'LIKE'}
            ink={Colors.BRAND_1}
            surface={Colors.BRAND_10}
            onPress={onLike}
          />
          <RatingButton
            icon={ThumbsDown}
            label="踩"
            isOn={rating === 'DISLIKE'}
            ink={Colors.RED}
            surface={Colors.RED_THUMBS_DOWN}
            onPress={onDislike}
          />
        </View>
      </View>
    </View>
  );
}

interface RatingButtonProps {
  icon: LucideIcon;
  label: string;
  isOn: boolean;
  /** Colours while the file has this rating. */
  ink: string;
  surface: string;
  onPress: () => void;
}

function RatingButton({icon: Thumb, label, isOn, ink, surface, onPress}: RatingButtonProps) {
  const {Colors} = useThemeContext();
  const color = isOn ? ink : Colors.TEXT_1;
  return (
    <GeneralPressable
      aria-pressed={isOn}
      hitSlop={4}
      onPress={onPress}
      style={[
        styles.button,
        isOn ? {backgroundColor: surface, borderColor: surface} : {borderColor: Colors.BORDER_2},
      ]}
    >
      <Thumb size={ms(20)} color={color} fill={isOn ? color : 'none'} strokeWidth={1.6} />
      <Text style={[styles.label, {color}]}>{label}</Text>
    </GeneralPressable>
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
