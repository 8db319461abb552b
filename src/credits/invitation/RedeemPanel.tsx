import {useState} from 'react';
import {ActivityIndicator, StyleSheet, Text, TextInput, View} from 'react-native';
import {caretOf} from '@/device/repairs/caret';
import {CODE_LENGTH} from '@/state/credits/linkedCode';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {withoutGaps, type useRedemption} from './useRedemption';

const clean = (typed: string) => typed.replace(/[^a-z\d]/gi, '').slice(0, CODE_LENGTH);

/** Where somebody who was invited enters his friend's code. */
export function RedeemPanel({entry, setEntry, isSubmitting, submit}: ReturnType<typeof useRedemption>) {
  const {Colors} = useThemeContext();
  const [hasFocus, setHasFocus] = useState(false);
  const isReady = entry.length === CODE_LENGTH && !isSubmitting;
  return (
    <View style={[styles.panel, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}>
      <Text role="heading" style={[styles.title, {color: Colors.TEXT_1}]}>
        邀请码填写
      </Text>
      <Text style={[styles.note, {color: Colors.TEXT_2}]}>
        {
          '若您是由好友推荐使用Tessaly，可在此填写邀请码。\n填写后活动奖励小鱼干将发放至双方账户，邀请码仅可填写一次，无法修改，请核实邀请码正确。'
        }
      </Text>
      <View
        style={[
          styles.field,
          {backgroundColor: Colors.BG_1, borderColor: hasFocus ? Colors.BRAND_1 : Colors.BORDER_2},
        ]}
      >
        <View>
          <Text aria-hidden style={[styles.code, {color: Colors.TEXT_1}]}>
            {withoutGaps(entry).padEnd(CODE_LENGTH, '_')}
          </Text>
          <TextInput
            aria-label="邀请码"
            value={entry}
            onChangeText={typed => setEntry(clean(typed))}
            onSubmitEditing={() => isReady && submit()}
            onFocus={() => setHasFocus(true)}
            onBlur={() => setHasFocus(false)}
            autoCapitalize="characters"
            autoCorrect={false}
            spellCheck={false}
            style={[styles.code, styles.input, caretOf(Colors.TEXT_1)]}
          />
        </View>
      </View>
      <GeneralPressable
        hoverType="opacity"
        disabled={!isReady}
        onPress={submit}
        style={[styles.button, {backgroundColor: Colors.BRAND_1}]}
      >
        {isSubmitting && <ActivityIndicator size="small" color={palette.white} />}
        <Text style={styles.buttonText}>{isSubmitting ? '提交中...' : '提交'}</Text>
      </GeneralPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {width: 260, padding: 20, gap: 16, justifyContent: 'center', borderWidth: 1, borderRadius: 16},
  title: {fontSize: 16, lineHeight: 24, fontWeight: '600', textAlign: 'center'},
  note: {fontSize: 12, lineHeight: 20, textAlign: 'center'},
  field: {alignItems: 'center', borderWidth: 1, borderRadius: 10, overflow: 'hidden'},
  code: {fontFamily: 'monospace', fontSize: 22, lineHeight: 44, letterSpacing: 2.72},
  // Over the whole field, with its text, which is not seen, exactly on the guide's.
  input: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: -80,
    right: -80,
    paddingLeft: 80,
    color: 'transparent',
    outlineWidth: 0,
  },
  button: {
    height: 40,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 10,
  },
  buttonText: {color: palette.white, fontSize: 14, lineHeight: 20, fontWeight: '600'},
});
