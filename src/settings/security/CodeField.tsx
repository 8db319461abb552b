import {useEffect, useRef, useState} from 'react';
import type {TextInputInstance} from 'react-native';
import {GeneralInput, type GeneralInputProps} from '@/ui/controls/GeneralInput';
import {OtpButton} from '@/ui/controls/OtpButton';
import type {Code} from './useCode';

interface CodeFieldProps extends Omit<GeneralInputProps, 'value'> {
  code: Code;
  /** False while there is nowhere to send a code to. */
  canAsk?: boolean;
  buttonText?: string;
}

/** Where a one-time code is asked for and typed. */
export function CodeField({code, canAsk = true, buttonText = '获取验证码', ...input}: CodeFieldProps) {
  const field = useRef<TextInputInstance>(null);
  // The code comes next. Not once it is sent: who goes back to correct his number meanwhile stays there.
  useEffect(() => {
    if (code.isSending) field.current?.focus();
  }, [code.isSending]);

  return (
    <GeneralInput
      ref={field}
      placeholder="请输入验证码"
      keyboardType="number-pad"
      autoComplete="one-time-code"
      {...input}
      value={code.text}
      onChangeText={code.setText}
      // A new wait is a new button, which reads the clock as it starts.
      action={<CodeButton key={code.resendAt} code={code} canAsk={canAsk} text={buttonText} />}
    />
  );
}

function CodeButton({code, canAsk, text}: {code: Code; canAsk: boolean; text: string}) {
  const seconds = useSecondsUntil(code.resendAt);
  return (
    <OtpButton
      text={code.isSending ? '发送中...' : seconds > 0 ? `${seconds}s` : text}
      disabled={!canAsk || code.isSending || seconds > 0}
      onPress={code.ask}
    />
  );
}

/** By the clock, which runs on while the user is away to read the code and the app's timers rest. */
function useSecondsUntil(moment: number): number {
  const [now, setNow] = useState(Date.now);
  const msLeft = moment - now;
  useEffect(() => {
    if (msLeft <= 0) return;
    const timer = setTimeout(() => setNow(Date.now()), msLeft % 1000 || 1000);
    return () => clearTimeout(timer);
  }, [msLeft]);
  return Math.ceil(msLeft / 1000);
}
