import type {StandConversation, StandMessage} from '../types.ts';
import {element} from './element.ts';
import {wholeMessage} from './message.ts';
import {later} from './store.ts';

const ACTION = 'onemessage.sys.imtransfer.assignaction.oldseller.tobuyer';

let link: HTMLElement | undefined;
let panel: HTMLElement | undefined;

/** The panel is empty until somebody scrolls it. Then its messages come in two pieces. */
function openPanel(chat: HTMLElement, messages: StandMessage[]) {
  panel?.remove();
  const scroller = element(
    {class: 'common-load-more', style: 'overflow-y:auto; height:300px'},
    '<div style="min-height:700px"></div>',
  );
  const loading = element({class: 'loading-wrapper'}, '加载中…');
  const inner = element({class: 'im-history-inner'});
  const wrapper = element({class: 'im-history-wrapper'});
  panel = element({class: 'icbu-im-im-history'});
  inner.append(loading, scroller);
  wrapper.append(inner);
  panel.append(wrapper);
  chat.before(panel);
  const home = scroller.firstElementChild!;
  const add = (some: StandMessage[]) => home.prepend(...some.map(wholeMessage));
  scroller.addEventListener(
    'scroll',
    () =>
      later('piece', () => {
        add(messages.slice(-2));
        later('piece', () => {
          add(messages.slice(0, -2));
          loading.remove();
        });
      }),
    {once: true},
  );
}

export function showTransferLink(chat: HTMLElement, conversation?: StandConversation) {
  link?.remove();
  const messages = conversation?.transferred;
  if (!messages) return;
  link = element(
    {class: 'transfer-tip'},
    `该客户由其他业务员转交，<a data-action-key="${ACTION}">查看历史消息</a>`,
  );
  link.querySelector('a')!.addEventListener('click', () => later('panel', () => openPanel(chat, messages)));
  chat.prepend(link);
}
