import {questionnaireAddress} from './questionnaire';

it.each([
  ['2026-03-08T12:00:00', 100, 'new-users'],
  ['2026-03-07T12:00:00', 100, 'new-users'],
  ['2026-03-07T11:59:59', 100, 'existing-users'],
  ['2026-03-08T12:00:00', 99, 'existing-users'],
  ['soon', 100, 'existing-users'],
  [undefined, 100, 'existing-users'],
])('who came on %s and has %d points gets the form for %s', (created_at, credit, form) => {
  jest.spyOn(Date, 'now').mockReturnValue(Date.parse('2026-03-10T12:00:00Z'));
  expect(questionnaireAddress({user_id: 'u1', created_at}, credit)).toBe(
    `https://forms.quenmark.example/${form}?prefill_user_id=u1`,
  );
});
