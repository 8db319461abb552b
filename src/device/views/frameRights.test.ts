import {frameRights} from './frameRights';

const OWN = 'https://app.example/chat';
const OTHER_SITE = 'allow-scripts allow-forms allow-popups allow-same-origin';

it.each([
  ['/inbox', undefined],
  ['https://app.example/inbox', undefined],
  ['http://app.example/inbox', OTHER_SITE],
  ['https://app.example:8443/', OTHER_SITE],
  ['//evil.example/app.example', OTHER_SITE],
  ['blob:https://app.example/1b2c', 'allow-scripts'],
  ['data:text/html,<script>alert(1)</script>', 'allow-scripts'],
  ['javascript:alert(1)', 'allow-scripts'],
])('a frame with %s gets the sandbox %s', (address, sandbox) => {
  expect(frameRights(address, OWN)).toBe(sandbox);
});
