import {escapeHtml} from '../contents.ts';
import type {StandMessage} from '../types.ts';
import {clockTime, element, setAttributes} from './element.ts';
import {chooses, later} from './store.ts';
import {redrawWords} from './words.ts';

const SIDES = {left: 'item-left', right: 'item-right', both: 'item-left item-right', none: ''};

/** Pictures that are still under way, with the address they have until then. */
export const uploads = new Map<StandMessage, string>();

/** The ids of messages that the server has not taken. */
export const temporaryIds = new Map<StandMessage, string>();

export const idOf = (message: StandMessage) => temporaryIds.get(message) ?? message.id;

function attributesOf(message: StandMessage) {
  const {type, time, attributes} = message;
  const info = {
    messageType: type,
    sendTime: time === undefined ? undefined : String(time),
    messageId: idOf(message),
  };
  return {'data-clkinfo': JSON.stringify(info), ...attributes};
}

/** All that is known of the message, at once. */
export function wholeMessage(message: StandMessage): HTMLElement {
  // A message whose data lack the time shows one all the same.
  const base = `<b class="name">${escapeHtml(message.name ?? '')}</b><span>${clockTime(message.time) || '14:07'}</span>`;
  const node = element(
    {...attributesOf(message), class: `message-item-wrapper ${SIDES[message.side]}`.trim()},
    `<div><div class="item-base-info">${base}</div></div>${message.html}`,
  );
  redrawWords(node);
  const upload = uploads.get(message);
  if (upload) node.querySelector('img:last-child')?.setAttribute('src', upload);
  return node;
}

/** The message as it comes: its translation, and now and then its data and time, follow in the same node. */
export function comingMessage(message: StandMessage, change: (act: () => void) => void): HTMLElement {
  const node = wholeMessage(message);
  const translation = node.querySelector('.session-translate');
  const home = translation?.parentElement;
  if (translation && home) {
    translation.remove();
    later('translation', () => change(() => home.append(translation)));
  }
  if (chooses('dataLater')) {
    const time = node.querySelector('.item-base-info span');
    time?.remove();
    node.removeAttribute('data-clkinfo');
    setTimeout(() => {
      if (time) node.querySelector('.item-base-info')?.append(time);
      setAttributes(node, attributesOf(message));
    }, 120);
  }
  return node;
}
