import {useState} from 'react';
import type {AuthConfirmation} from '@/api/auth';
import {codeDigits} from '@/core/text';
import {showToast} from '@/core/toast';
import {refuse, useSteps} from '../steps';

export const CODE_LENGTH = 6;
const RESEND_MS = 60_000;

interface CodeRequest {
  /** Why no code can be asked for. */
  obstacle?: string | false;
  /** Where the code goes, if that can change: a corrected number need not wait for the mistyped one. */
  to?: string;
  /** Says with `isTold` that the user knows why no code comes. */
  send: () => Promise<AuthConfirmation & {isTold?: true}>;
  sentText: string;
  refusedText: (error: string | undefined) => string;
  logLine: string;
}

/** A one-time code: what was typed, and the asking for it. */
export interface Code {
  text: string;
  setText: (text: string) => void;
  isSending: boolean;
  /** When another may be asked for. A moment and not a count, so that only the button follows the clock. */
  resendAt: number;
  ask: () => void;
}

export function useCode({obstacle, to, send, sentText, refusedText, logLine}: CodeRequest): Code {
  const [text, setText] = useState('');
  const [last, setLast] = useState<{to?: string; resendAt: number}>();
  const {isBusy, take} = useSteps();

  async function run() {
    const {success, error, isTold} = await send();
    if (!success) return void (isTold || refuse(refusedText(error), logLine, error));
    setLast({to, resendAt: Date.now() + RESEND_MS});
    showToast(sentText, 'success');
  }

  const ask = () => {
    if (obstacle) refuse(obstacle);
    else void take({run, mishap: ['Send OTP error:', '发送验证码时发生错误']});
  };
  // What holds no digit stays to be seen, and refused.
  const takeText = (typed: string) => setText(codeDigits(typed, text) || typed);
  const resendAt = last?.to === to ? (last?.resendAt ?? 0) : 0;
  return {text, setText: takeText, isSending: isBusy, resendAt, ask};
}
