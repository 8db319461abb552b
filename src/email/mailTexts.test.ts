import {validateEmail} from '@/state/login/contact';

import {extensionOf, getFileIconAndColor, sizeLabel} from './detail/attachmentLook';
import {bodyOf} from './detail/bodyOf';
import {getSenderName, splitSender} from './sender';

it.each([
  ['"Li, Wei" <li@x.cn>', 'Li, Wei', 'Li, Wei', 'li@x.cn'],
  ["'Anna'<a@x.de>", 'Anna', 'Anna', 'a@x.de'],
  ['<a@x.de>', '<a@x.de>', '<a@x.de>', 'a@x.de'],
  ['a@x.de', 'a@x.de', 'a@x.de', 'a@x.de'],
  ['A <old> B <b@x.de>', 'A <old> B', 'A', 'old'],
  ['', 'Unknown', '未知', ''],
])('reads the sender %j', (from, inList, name, address) => {
  expect(getSenderName({from, from_email: ''})).toBe(inList);
  expect(splitSender(from)).toEqual({name, address});
});

it.each([
  [{body_html: '<b>Hi</b>', body_text: 'Hi'}, 'page'],
  [{body_html: ' \n', body_text: 'a < b'}, 'text'],
  [{body_text: 'Anna <anna@x.de> and <pete@x.de> wrote:'}, 'text'],
  [{body_html: '<div><br></div>', body_text: 'We need 500 pcs'}, 'text'],
  [
    {
      body_html: '<head><title>RFQ</title><style>p {margin: 0}</style></head><!-- a --><p>&nbsp;</p>',
      body_text: 'We need 500 pcs',
    },
    'text',
  ],
  [{body_html: '<p></p><img src="//x/open" width="1" height="1">', body_text: 'We need 500 pcs'}, 'text'],
  [{body_html: '<img src="//x/offer.png" width="100%">', body_text: 'Offer'}, 'page'],
  [{body_html: '<div><br></div>'}, undefined],
  [{body_text: 'Hello,<BR/>\nwe need 500 pcs'}, 'page'],
  [{body_text: '<a href="mailto:a@x.de">Anna</a>'}, 'page'],
  [{body_text: '<!DOCTYPE html>\n<html lang="de">\n<body>Hi</body></html>'}, 'page'],
  [{body_text: '<PO>4711</PO>\nHans <hans@x.de>\n<Li Wei>, <b>urgent</b>'}, 'text'],
  [{body_text: 'See <PO-2026-118.pdf>,\nlead time < approx. 30 days'}, 'text'],
  [{body_text: 'Dear <Title> <Name>, if MOQ <a = 500'}, 'text'],
  [{body_text: ' '}, undefined],
])('shows %j as %s', (mail, kind) => {
  expect(Object.keys(bodyOf(mail))[0]).toBe(kind);
});

it('lets no mail send its view elsewhere', () => {
  const body = bodyOf({body_html: '<META HTTP-EQUIV=refresh content="0;url=//x">Hi'}).page?.split(
    '<body>',
  )[1];
  expect(body).not.toMatch(/\shttp-equiv/i);
});

it('shows a mail in its colours for a white ground', () => {
  const mail = '<style>@media (prefers-color-scheme:dark) {p {color: #fff}}</style><p>Hi</p>';
  expect(bodyOf({body_html: mail}).page).not.toMatch(/scheme:\s*dark/);
});

it.each([
  ['<a href="//x" target=_top rel="opener">', '<a href="//x" &#116;arget=_top &#114;el="opener">'],
  ['<a href="#price" target="_blank">', '<a target="_self" href="#price" &#116;arget="_blank">'],
  ['<a href="//x?a=1&rel=0"> target', '<a href="//x?a=1&rel=0"> target'],
  ['<link rel="stylesheet" href="//x">', '<link rel="stylesheet" href="//x">'],
  ['<a rel="stylesheet opener">', '<a &#114;el="stylesheet opener">'],
])('has the link %s open a page of its own', (given, shown) => {
  expect(bodyOf({body_html: `${given}Hi`}).page).toContain(`<body>${shown}Hi</body>`);
});

it.each([
  [0, '0 B'],
  [1536, '1.5 KB'],
  [1_048_575, '1024 KB'],
  [1_234_567, '1.18 MB'],
  [2 ** 41, '2048 GB'],
  [undefined, ''],
])('writes %s bytes as %j', (bytes, label) => {
  expect(sizeLabel(bytes)).toBe(label);
});

it.each([
  ['application/octet-stream', 'report.final.pdf', 'PDF', '#ef4444'],
  ['image/png', 'scan', '', '#3b82f6'],
  [undefined, 'notes.md', 'MD', '#10b981'],
  ['application/zip', undefined, '', '#6b7280'],
])('marks an attachment of %s named %s', (type, name, badge, color) => {
  expect([extensionOf(name), getFileIconAndColor(type, name).color]).toEqual([badge, color]);
});

it('takes an address with one at sign, a dot behind it and no blank inside', () => {
  const addresses = ['a@x.cn', 'a@mail.x.cn', 'a@x', 'a@b@x.cn', 'a @x.cn', 'a@x.'];
  expect(addresses.filter(validateEmail)).toEqual(['a@x.cn', 'a@mail.x.cn']);
});
