import {useEffect, useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {triggerOneTalkShowWebViewEvent} from '@/onetalk/eventHub';
import type {PageConversation} from '@/state/workspace/inquiries/types';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {StatusLine} from '@/ui/states/StatusLine';
import {font, ms} from '@/ui/tokens';

/** A quick page needs no word. */
const QUICK_MS = 2000;
const SLOW_MS = 8000;

interface PageNoteProps {
  conversation: PageConversation;
  /** The screen shows by itself that it waits. */
  isLoading: boolean;
}

/** Says why the newest messages may be missing from a conversation. */
export function PageNote({conversation, isLoading}: PageNoteProps) {
  const {Colors} = useThemeContext();
  const line = [styles.line, {backgroundColor: Colors.BG_3}];
  if (conversation === 'here') return null;
  if (conversation === 'coming') return <Waiting isLoading={isLoading} style={line} />;
  if (conversation === 'missing')
    return <StatusLine fontSize={font.xs} text="国际站暂时没有给出该会话，仅显示已保存的消息" style={line} />;
  return (
    <View role="alert" style={[line, styles.row]}>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>国际站登录已失效，无法收发消息</Text>
      <GeneralPressable role="button" hitSlop={12} onPress={triggerOneTalkShowWebViewEvent}>
        <Text style={[styles.text, {color: Colors.ALI_1}]}>重新登录</Text>
      </GeneralPressable>
    </View>
  );
}

function Waiting({isLoading, style}: {isLoading: boolean; style: object}) {
  const [step, setStep] = useState(0);
  useEffect(() => {
    const timers = [QUICK_MS, SLOW_MS].map((ms, place) => setTimeout(() => setStep(place + 1), ms));
    return () => timers.forEach(clearTimeout);
  }, []);
  if (step === 0 || (step === 1 && isLoading)) return null;
  const text = step === 1 ? '正在读取国际站的最新消息...' : '国际站响应较慢，最新消息到达后会自动显示';
  return <StatusLine isBusy fontSize={font.xs} text={text} style={style} />;
}

const styles = StyleSheet.create({
  line: {
    alignSelf: 'center',
    maxWidth: '96%',
    minHeight: 32,
    marginVertical: 6,
    paddingHorizontal: 14,
    borderRadius: 16,
  },
  row: {flexDirection: 'row', alignItems: 'center', gap: 8},
  text: {fontSize: font.xs, lineHeight: ms(20)},
});
