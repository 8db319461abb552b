import {StyleSheet, Text, View} from 'react-native';
import type {RatingTag} from '@/api/messages';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput} from '@/ui/controls/GeneralInput';
import {GeneralModal} from '@/ui/layers/GeneralModal';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import type {useRating} from './useRating';

const TAGS: readonly {label: string; value: RatingTag}[] = [
  {label: '信息不全', value: 'INCOMPLETE'},
  {label: '虚假信息', value: 'FAKE'},
  {label: '没有帮助', value: 'UNHELPFUL'},
  {label: '其他', value: 'OTHER'},
];

interface FeedbackSheetProps {
  feedback: ReturnType<typeof useRating>;
  /** A larger card with a button to cancel, for what there is to say about a whole report. */
  isRoomy?: boolean;
}

/** Asks why an answer or a file was no good. */
export function FeedbackSheet({feedback, isRoomy = false}: FeedbackSheetProps) {
  const {Colors} = useThemeContext();
  const isSheet = useIsCompact();
  const {sheet, isBusy, setTag, setText, handleSubmitFeedback} = feedback;

  return (
    <GeneralModal
      type="form"
      title="反馈"
      titleCenter
      // Leaves 430 between the card's own spacing.
      {...(isRoomy ? {width: 462} : {singleButton: true})}
      fromBottom={isSheet}
      visible={sheet.isOpen}
      onClose={feedback.handleCloseFeedbackModal}
      onCancel={feedback.cancelFeedback}
      confirmText="提交"
      confirmDisabled={!sheet.tag || isBusy}
      onConfirm={handleSubmitFeedback}
      formContent={
        <View style={styles.form}>
          <View role="radiogroup" aria-label="原因" style={styles.tags}>
            {TAGS.map(({label, value}) => {
              const isChosen = sheet.tag === value;
              return (
                <GeneralPressable
                  key={value}
                  role="radio"
                  aria-checked={isChosen}
                  hoverType="opacity"
                  onPress={() => setTag(value)}
                  style={[
                    styles.tag,
                    isSheet && styles.equalTag,
                    isChosen
                      ? {backgroundColor: Colors.BRAND_1, borderColor: 'transparent'}
                      : {borderColor: Colors.BORDER_2},
                  ]}
                >
                  <Text
                    numberOfLines={1}
                    style={[styles.label, {color: isChosen ? palette.white : Colors.TEXT_1}]}
                  >
                    {label}
                  </Text>
                </GeneralPressable>
              );
            })}
          </View>
          <GeneralInput
            multiline
            numberOfLines={isRoomy ? 10 : 5}
            maxLength={300}
            placeholder="我们想知道你对此回答不满意的原因，你认为更好的回答是什么？"
            value={sheet.text}
            onChangeText={setText}
          />
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  form: {gap: 16},
  tags: {flexDirection: 'row', flexWrap: 'wrap', gap: 8},
  tag: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 44,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 8,
  },
  equalTag: {flex: 1, paddingHorizontal: 4},
  label: {fontSize: 14, lineHeight: 20},
});
