import {use, useEffect, useRef, useState} from 'react';
import {StyleSheet, Text, View, type TextInputInstance} from 'react-native';
import {createDrafts} from '@/core/drafts/createDrafts';
import {isSameId} from '@/core/ids';
import {aText} from '@/core/readers';
import {useChatContext} from '@/state/chat/ChatContext';
import type {InterruptOption, InterruptPayload, InterruptResumeValue} from '@/state/chat/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralInput, openKeyboard} from '@/ui/controls/GeneralInput';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {NextStepButton} from '@/ui/controls/NextStepButton';
import {ms, palette} from '@/ui/tokens';
import {useIsCompact} from '@/ui/useIsCompact';
import {ReadOnlyContext} from './bubble/ReadOnlyContext';
import {hasInterruptResumeValue} from './interruptTags';
import {OptionButton} from './prompt/OptionButton';
import {useInterruptAnswer, type InterruptPlace} from './prompt/useInterruptAnswer';

export type MessageSelectionsProps = InterruptPlace;

const answerDrafts = createDrafts('answer', aText);
/** What was typed by a user who then chose something else, in case that is refused. */
const passedOver = new Map<string, string>();

function passOver(draftId: string): void {
  const typed = answerDrafts.read(draftId);
  if (typed === undefined) return;
  passedOver.set(draftId, typed);
  answerDrafts.write(draftId, undefined);
}

/** A question that the assistant puts to the user, with its choices, or with the answer once there is one. */
export function MessageSelections(props: MessageSelectionsProps) {
  const {index, message_id, chat_id, payload} = props;
  const draftId = [chat_id, message_id, index, payload.message].join('.');
  // Not imported: public pages show such questions, too, and load no composer.
  const returnToComposer = useChatContext(chat => chat.returnToComposer);
  const isReadOnly = use(ReadOnlyContext);
  // A typed answer may still be refused, and then stands in its field again. So its draft ends only when the question
  // is opened as an answered one.
  const [wasAnswered] = useState(hasInterruptResumeValue(payload));
  const answer = hasInterruptResumeValue(payload) ? String(payload.resume_value?.value) : undefined;
  useEffect(() => {
    const typed = answerDrafts.read(draftId)?.trim();
    if (isReadOnly || answer === undefined || typed === undefined) return;
    const cameFromElsewhere = answer !== typed;
    if (cameFromElsewhere && typed) returnToComposer(chat_id, {text: typed});
    if (cameFromElsewhere || wasAnswered) answerDrafts.write(draftId, undefined);
  }, [returnToComposer, answer, chat_id, draftId, isReadOnly, wasAnswered]);
  return (
    <Prompt
      // Begins afresh when the question is another one, not when an equal copy arrives while the user types.
      key={JSON.stringify([chat_id, message_id, index, payload])}
      {...props}
      draftId={draftId}
    />
  );
}

interface PromptProps extends MessageSelectionsProps {
  draftId: string;
}

function Prompt({draftId, ...place}: PromptProps) {
  const {payload} = place;
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const isReadOnly = use(ReadOnlyContext);
  const [answer, setAnswer] = useState<InterruptResumeValue | undefined>(
    hasInterruptResumeValue(payload) ? payload.resume_value : undefined,
  );
  const [text, setText] = useState(() =>
    answer ? '' : (answerDrafts.read(draftId) ?? passedOver.get(draftId) ?? ''),
  );
  const field = useRef<TextInputInstance>(null);
  const [rememberToday, setRememberToday] = useState(false);
  const {handleResume, isAnswering} = useInterruptAnswer(place, given => {
    if (given.type !== 'text_input') passOver(draftId);
    setAnswer(given);
  });

  const changeText = (next: string) => {
    setText(next);
    answerDrafts.write(draftId, next || undefined);
  };

  const sendText = () => {
    const typed = text.trim();
    if (typed) void handleResume({label: typed, value: typed}, 'text_input', rememberToday);
  };
  const choose = (option: InterruptOption) => {
    if (payload.allow_text_input) {
      // What "其他" stands for is what he types.
      if (text.trim() && isOther(option)) return sendText();
      if (!text.trim() && saysNothing(option)) return openKeyboard(field.current);
    }
    void handleResume(option, 'selection', rememberToday);
  };
  const renderOptions = () =>
    optionsOf(payload).map((option, place) => (
      <OptionButton
        key={place}
        option={option}
        disabled={!!answer || isReadOnly}
        onPress={() => choose(option)}
      />
    ));

  return (
    <View style={styles.prompt}>
      {!!payload.message && <Text style={[styles.question, {color: Colors.TEXT_1}]}>{payload.message}</Text>}
      {answer && (
        <View style={[styles.answer, {backgroundColor: Colors.BRAND_1}]}>
          <Text style={styles.answerText}>{wordAnswer(payload, answer)}</Text>
        </View>
      )}
      {(answer ? answer.type === 'reject' : isReadOnly) && optionsOf(payload).length > 0 && (
        <View style={styles.choices}>{renderOptions()}</View>
      )}
      {!answer && !isReadOnly && (
        <View
          aria-busy={isAnswering}
          style={[
            styles.panel,
            {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1},
            isAnswering && styles.waiting,
          ]}
        >
          {renderOptions()}
          {payload.allow_text_input && (
            <View style={[styles.textRow, isCompact && styles.stacked]}>
              <GeneralInput
                ref={field}
                flex={!isCompact}
                value={text}
                onChangeText={changeText}
                onSubmitEditing={sendText}
                placeholder="请选择一个选项，或者输入其他内容..."
                accessibilityLabel="输入其他内容"
                backgroundColor="bg_1"
                maxLength={999}
                paddingVertical={10}
                paddingHorizontal={12}
              />
              <NextStepButton
                text="确认"
                disabled={!text}
                textSize={14}
                paddingVertical={10}
                borderRadius={12}
                onPress={sendText}
              />
            </View>
          )}
          {payload.allow_reject && (
            <View style={styles.atEnd}>
              <NextStepButton
                text="换一批"
                textSize={14}
                paddingVertical={10}
                borderRadius={12}
                backgroundColor="transparent"
                borderColor={Colors.BRAND_1}
                textColor={Colors.BRAND_1}
                onPress={() => void handleResume(null, 'reject', rememberToday)}
              />
            </View>
          )}
          {payload.allow_remember_today && (
            <RememberRow
              label={payload.remember_label || '记住我的选项，本对话今日不再提醒'}
              isOn={rememberToday}
              onToggle={() => setRememberToday(!rememberToday)}
            />
          )}
        </View>
      )}
    </View>
  );
}

/** Stored lists may hold empty entries. */
const optionsOf = ({options}: InterruptPayload) => options?.filter(Boolean) ?? [];

/** "其他" or "其他国家", for which a typed text stands. "其他两家" and "其他全部" say all themselves. */
const isOther = ({label, value}: InterruptOption) =>
  value === 'other' || /^其[他它](?![\d两二三四五六七八九十全所])/.test(label);

/** "其他" or "其他（请说明）", which alone would be no answer. */
const saysNothing = ({label, value}: InterruptOption) =>
  value === 'other' || /^其[他它]\s*($|[(（,，:：.…])/.test(label);

/** What stands in the user's bubble. */
function wordAnswer(payload: InterruptPayload, {type, value}: InterruptResumeValue): string {
  if (type === 'reject') return '已选择换一批';
  // A typed "5" is no choice of the option that has this value.
  const chosen = type === 'selection' && optionsOf(payload).find(option => isSameId(option.value, value));
  return chosen ? chosen.label : String(value ?? '');
}

function RememberRow({label, isOn, onToggle}: {label: string; isOn: boolean; onToggle: () => void}) {
  const {Colors} = useThemeContext();
  return (
    <GeneralPressable
      role="checkbox"
      aria-checked={isOn}
      accessibilityLabel={label}
      hoverType="opacity"
      onPress={onToggle}
      style={styles.remember}
    >
      <View
        style={[
          styles.box,
          {borderColor: Colors.BORDER_2},
          isOn && {borderColor: Colors.BRAND_1, backgroundColor: Colors.BRAND_1},
        ]}
      >
        {isOn && <Text style={styles.tick}>✓</Text>}
      </View>
      <Text style={[styles.rememberText, {color: Colors.TEXT_2}]}>{label}</Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  prompt: {alignSelf: 'stretch', gap: 12},
  question: {fontSize: ms(16), lineHeight: ms(25)},
  panel: {gap: 8, padding: 12, borderWidth: 1, borderRadius: 16},
  waiting: {opacity: 0.5},
  choices: {gap: 8},
  textRow: {flexDirection: 'row', alignItems: 'center', gap: 8},
  // Beside the button there would be no room for the hint.
  stacked: {flexDirection: 'column', alignItems: 'stretch'},
  atEnd: {alignSelf: 'flex-end'},
  remember: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-end',
    gap: 8,
    minHeight: 36,
    maxWidth: '100%',
  },
  box: {
    width: 18,
    height: 18,
    borderWidth: 1,
    borderRadius: 4,
    alignItems: 'center',
    justifyContent: 'center',
  },
  tick: {color: palette.white, fontSize: 12, lineHeight: 16, fontWeight: '700'},
  rememberText: {flexShrink: 1, fontSize: ms(12), lineHeight: ms(18)},
  answer: {
    alignSelf: 'flex-end',
    maxWidth: '90%',
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: 16,
    borderTopRightRadius: 2,
  },
  answerText: {color: palette.white, fontSize: ms(14), lineHeight: ms(20)},
});
