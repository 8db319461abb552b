import {typedSince} from './typedSince';

it.each([
  ['the line break of the key', 'Hello', 'Hel\nlo', ''],
  ['the next letter behind the sent text', 'Hello', 'HelloW', 'W'],
  ['the next letters behind the line break', 'Hello', 'Hello\nWo', 'Wo'],
  ['the next letter where the caret stood', 'Hello', 'HelWlo', 'W'],
  ['the next letter in the emptied field', 'Hello', 'W', 'W'],
  ['nothing', 'Hello', '', ''],
])('finds %s', (_case, sent, reported, typed) => {
  expect(typedSince(sent, reported)).toBe(typed);
});
