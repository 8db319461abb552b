import {escapeHtml} from '../contents.ts';
import type {StandMessage} from '../types.ts';
import {clockTime, element, setAttributes} from './dom.ts';

const SIDES = {left: 'item-left', right: 'item-right', both: 'item-left item-right', none: ''};

export function messageNode({id, side, type, time, name = '', html, attributes}: StandMessage): HTMLElement {
  const node = element(`<div class="message-item-wrapper ${SIDES[side]}">
    <div><div class="item-base-info"><b class="name">${escapeHtml(name)}</b><span>${time ? clockTime(time) : '14:07'}</span></div></div>
    ${html}</div>`);
  const clickInfo = {messageId: id, sendTime: time?.toString(), messageType: type};
  setAttributes(node, {'data-clkinfo': JSON.stringify(clickInfo), ...attributes});
  return node;
}
