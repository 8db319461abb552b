import {useEffect, useRef, useState} from 'react';
import {pause} from '@/core/pause';
import {isWebAndDesktop} from '@/core/platform';
import {useAuthContext} from '@/core/session/AuthProvider';
import {takeAnswer} from '@/core/questions';
import {showToast} from '@/core/toast';
import {isWechatOffered} from '@/state/login/wechat';
import {refuse, useSteps} from '../steps';
import {askWechat} from './askWechat';
import {linkWechatWithToken, checkWechatBindStatus, type WechatStatus} from './linkWechat';

const AFTER_CLOSING_MS = 800;

/** The account's WeChat, read each time that it comes into sight, and the binding of one. */
export function useWechatBinding(isInSight: boolean) {
  const session = useAuthContext(auth => auth.authData);
  const accessToken = session?.accessToken;
  const [status, setStatus] = useState<WechatStatus>({phase: 'unread'});
  const {isBusy: isBinding, take} = useSteps();

  useEffect(() => {
    if (!isInSight || !accessToken || !isWebAndDesktop()) return;
    return takeAnswer(checkWechatBindStatus(accessToken), setStatus, failure => {
      // A build without the sign-in service, say: nobody binds anything there.
      console.error('[WeChat] The binding could not be read:', failure);
      setStatus({phase: 'read'});
    });
  }, [isInSight, accessToken]);

  // An attempt outlasts the closing of the dialog, but not the session that began it.
  const attempt = useRef<AbortController>(undefined);
  useEffect(() => () => attempt.current?.abort(), [accessToken]);

  async function run() {
    if (!isWechatOffered()) return void refuse('当前平台不支持微信绑定');
    if (!session?.accessToken) return void refuse('用户未登录');
    // As long as the binding could not be read, the button stands for another try at that.
    if (status.phase === 'failed') return setStatus(await checkWechatBindStatus(session.accessToken));
    attempt.current = new AbortController();
    const {signal} = attempt.current;

    const token = await askWechat(signal);
    if (token === false || signal.aborted) return;
    if (!token) await pause(AFTER_CLOSING_MS);
    else if (!(await linkWechatWithToken(token, session))) return;

    setStatus(await checkWechatBindStatus(session.accessToken));
    if (token) showToast('微信绑定成功', 'success');
  }

  const handleWechatBind = () =>
    void take({run, mishap: ['[WeChat] The binding failed:', '微信绑定时发生错误']});
  return {...status, isBinding, handleWechatBind};
}

export type WechatBinding = ReturnType<typeof useWechatBinding>;
