import {cn} from '@/around/classNames';
import {getLocalImageSource} from './images';
import {codeDigits, decodeImapUtf7, getFirstCharacter} from './text';

it.each([
  ['INBOX', '收件箱'],
  ['Inbox', 'Inbox'],
  ['R&-D', 'R&D'],
  ['~peter/mail/&ZeVnLIqe-', '~peter/mail/日本語'],
  ['&2D3eAA-', '😀'],
  ['Sales & more', 'Sales & more'],
  // Not base64, and half a character.
  ['&***-', '&***-'],
  ['&ZQ-', '&ZQ-'],
])('shows the mailbox %s as %s', (name, shown) => {
  expect(decodeImapUtf7(name)).toBe(shown);
});

it.each([
  [' alice ', 'A'],
  ['张三', '张'],
  ['3M', '3'],
  ['👍🏽 ok', '👍🏽'],
  ['E\u0301lan', 'E\u0301'],
  ['  ', ''],
  [undefined, ''],
])('takes the avatar letter of %p', (name, letter) => {
  expect(getFirstCharacter(name)).toBe(letter);
});

it.each([
  ['４８２ 913', '', '482913'],
  ['尾号8000登录，验证码482913，5分钟内有效', '', '482913'],
  ['482913【商城】771204，5分钟内有效', '482913', '771204'],
])('reads the code in "%s"', (text, held, code) => {
  expect(codeDigits(text, held)).toBe(code);
});

it('joins class names', () => {
  expect(cn('p-2', ['text-sm', null], {hidden: false, flex: true}, 'p-4')).toBe('text-sm flex p-4');
});

it('gives built-in pictures, and an address for the others', () => {
  expect(getLocalImageSource('ovra-light.png')).toEqual(getLocalImageSource('tessaly/tessaly_220_2x.png'));
  expect(getLocalImageSource('file/pdf.png')).not.toHaveProperty('uri');
  expect(getLocalImageSource('gongan.png')).toEqual({uri: '/assets/gongan.png'});
});
