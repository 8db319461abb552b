import type {StandConversation, StandMessage} from '../types.ts';
import {element, setChildren} from './dom.ts';
import {messageNode} from './messageNode.ts';
import {conversationIn} from './opening.ts';
import {delayOf, keepDrawn, shows} from './state.ts';

const MESSAGES_A_LOAD = 20;

/** The open conversation's messages. `notice` stands above them where it was another seller's before. */
export function chat(notice: HTMLElement): HTMLElement {
  const container = element('<div class="message-container"></div>');
  const scroller = element('<div class="common-load-more" style="overflow-y: auto; height: 600px"></div>');

  let shown: StandConversation | undefined;
  /** The drawn messages are those from `first` up to `end`. */
  let first = 0;
  let end = 0;
  let isLoading = false;
  const drawnAs = new Map<StandMessage, {node: HTMLElement; html: string}>();

  const nodesOf = (messages: StandMessage[]) =>
    messages.map(message => {
      const node = messageNode(message);
      drawnAs.set(message, {node, html: message.html});
      return node;
    });

  keepDrawn(() => {
    const conversation = conversationIn('chat');
    const messages = conversation?.messages ?? [];
    setChildren(container, !!conversation?.transferred && notice, shows('messages') && scroller);
    if (conversation !== shown) {
      shown = conversation;
      first = end = Math.max(0, messages.length - MESSAGES_A_LOAD);
      drawnAs.clear();
      scroller.replaceChildren();
    }
    for (const [message, {node, html}] of drawnAs) {
      if (html !== message.html) node.replaceWith(...nodesOf([message]));
    }
    if (end === messages.length) return;
    scroller.append(...nodesOf(messages.slice(end)));
    end = messages.length;
    scroller.scrollTop = scroller.scrollHeight;
  });

  // Heard further up, as on the real page: a key that does not bubble loads nothing.
  container.addEventListener('keydown', ({key}) => {
    if (key !== 'ArrowUp' || scroller.scrollTop > 0 || first === 0 || isLoading) return;
    const asked = shown;
    isLoading = true;
    setTimeout(() => {
      isLoading = false;
      if (!shown || shown !== asked) return;
      const fromEnd = scroller.scrollHeight - scroller.scrollTop;
      const older = shown.messages.slice(Math.max(0, first - MESSAGES_A_LOAD), first);
      first -= older.length;
      scroller.prepend(...nodesOf(older));
      scroller.scrollTop = scroller.scrollHeight - fromEnd;
    }, delayOf('older'));
  });
  return container;
}
