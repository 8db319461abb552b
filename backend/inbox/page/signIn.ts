import {escapeHtml} from '../contents.ts';
import type {StandState} from '../types.ts';
import {installControls} from './controls.ts';
import {element} from './dom.ts';
import {addressOf, signIn} from './session.ts';
import {state} from './state.ts';

const FORM_AFTER_MS = 1500;

export function start(first: StandState): void {
  installControls(first);
  document.body.append(element('<div class="banner"><h1>卖家工作台</h1><p>让全球买家找到你</p></div>'));

  const form = element(`<form class="sign-in-form-pc"><h2>卖家登录</h2>
    <label>账号<input name="account" value="${escapeHtml(state.seller.id)}" autocomplete="off"></label>
    <label>密码<input name="password" type="password" placeholder="演示站点，无需填写" autocomplete="off"></label>
    <button>登录</button>
    <a href="${addressOf('other')}">使用其他方式</a></form>`);
  form.addEventListener('submit', event => {
    event.preventDefault();
    signIn();
  });
  setTimeout(() => document.body.append(form), FORM_AFTER_MS);
}
