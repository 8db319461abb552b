import {escapeHtml} from '../contents.ts';
import {options} from './store.ts';

const LONGEST_LINK = 24;
const ADDRESS = /(https?:\/\/\S+)/;
const EMOJI =
  /\p{RI}{2}|(?:\p{Emoji_Presentation}|\p{Emoji}\uFE0F)\p{EMod}?\u20E3?(?:\u200D\p{Emoji}\uFE0F?\p{EMod}?)*/gu;

function emojiPicture(sign: string): string {
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20"><text y="16" font-size="16">${sign}</text></svg>`;
  return `<img class="emoji" alt="${sign}" src="data:image/svg+xml,${encodeURIComponent(drawing)}">`;
}

function link(address: string): string {
  const words = address.length > LONGEST_LINK ? `${address.slice(0, LONGEST_LINK)}…` : address;
  return `<a href="${escapeHtml(address)}">${escapeHtml(words)}</a>`;
}

/** Words as markup, with the signs, links and blanks that this page makes of them. */
export function drawWords(words: string): string {
  const {drawsEmoji, shortensLinks, setsBlanks} = options();
  const parts = (setsBlanks ? words.replaceAll(' ', '\u00A0') : words).split(ADDRESS);
  return parts
    .map((part, at) => {
      if (shortensLinks && at % 2 === 1) return link(part);
      return drawsEmoji ? escapeHtml(part).replace(EMOJI, emojiPicture) : escapeHtml(part);
    })
    .join('');
}

/** Does so with all words of a message; each line may get a block of its own. */
export function redrawWords(node: HTMLElement) {
  const {drawsEmoji, shortensLinks, setsBlanks} = options();
  if (!drawsEmoji && !shortensLinks && !setsBlanks) return;
  for (const text of node.querySelectorAll('.session-rich-content.text, .target-content')) {
    const lines = text.innerHTML.split('<br>').map(line => {
      const words = document.createElement('p');
      words.innerHTML = line;
      return drawWords(words.textContent);
    });
    text.innerHTML = setsBlanks ? lines.map(line => `<div>${line}</div>`).join('') : lines.join('<br>');
  }
}
