import type {Piece} from '../types.ts';
import {options} from './store.ts';

const SELECTORS: Record<Piece, string> = {
  list: '#im-list',
  scroller: '#im-list > div > div + div',
  messages: '.message-container',
  editor: '.send-textarea',
  send: '.send-tool-button',
  dialog: '.im-next-dialog',
  card: '.customer-info-card, .customer-info-section',
  behaviour: '.alicrm-customer-behavioral-card',
  label: '.icon-tip',
};

/** What is hidden, by what keeps its place. */
const hidden = new Map<Comment, {piece: Piece; element: Element}>();

/** The page goes on with a hidden element as if it were there. */
export function hidePieces() {
  const {hide = []} = options();
  for (const [place, {piece, element}] of hidden) {
    if (hide.includes(piece)) continue;
    hidden.delete(place);
    place.replaceWith(element);
  }
  for (const piece of hide) {
    for (const element of document.querySelectorAll(SELECTORS[piece])) {
      const place = document.createComment('');
      hidden.set(place, {piece, element});
      element.replaceWith(place);
    }
  }
}

/** Whatever the page adds later is gone before anybody can see it. */
export const keepHidden = () =>
  new MutationObserver(hidePieces).observe(document.body, {childList: true, subtree: true});
