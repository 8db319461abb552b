import {act, renderHook} from '@testing-library/react-native';
import {muteConsole} from '@/testing/muteConsole';
import {useAnswer} from './useAnswer';

interface Wish {
  subject: string;
  isWanted?: boolean;
}

/** Each question is answered by hand. */
function ask(first: Wish) {
  const questions: (PromiseWithResolvers<string> & {subject: string})[] = [];
  const {result, rerender} = renderHook(
    ({subject, isWanted = true}: Wish) =>
      useAnswer(
        subject,
        isWanted &&
          (() => {
            const question = {subject, ...Promise.withResolvers<string>()};
            questions.push(question);
            return question.promise;
          }),
      ),
    {initialProps: first},
  );
  const settle = (answer: () => void) => act(async () => answer());
  return {questions, result, rerender, settle};
}

it('shows nothing of one subject under another, and asks anew for one that comes back', async () => {
  const {questions, result, rerender, settle} = ask({subject: 'a'});
  await settle(() => questions[0]!.resolve('text of a'));
  expect(result.current).toMatchObject({data: 'text of a', phase: 'read'});

  rerender({subject: 'b'});
  expect(result.current).toMatchObject({phase: 'unread'});
  expect(result.current.data).toBeUndefined();
  rerender({subject: 'a'});
  await settle(() => questions[1]!.resolve('text of b'));
  expect(result.current.phase).toBe('unread');
  expect(questions.map(({subject}) => subject)).toEqual(['a', 'b', 'a']);
});

it('keeps what it has while nobody wants more, and waits with what it has not', async () => {
  const {questions, result, rerender, settle} = ask({subject: 'a', isWanted: false});
  expect(questions).toEqual([]);
  rerender({subject: 'a'});
  await settle(() => questions[0]!.resolve('text'));
  rerender({subject: 'a', isWanted: false});
  expect(result.current).toMatchObject({data: 'text', phase: 'read'});
});

it('reads a failed one again, where a late failure takes nothing from the text', async () => {
  muteConsole();
  const {questions, result, settle} = ask({subject: 'a'});
  await settle(() => questions[0]!.reject(new Error('lost')));
  expect(result.current.phase).toBe('failed');

  await settle(() => void [result.current.readAgain(), result.current.readAgain()]);
  await settle(() => questions[1]!.resolve('text'));
  await settle(() => questions[2]!.reject(new Error('lost')));
  expect(result.current).toMatchObject({data: 'text', phase: 'read'});
});

it('keeps the newer text when an older question is answered after it', async () => {
  const {questions, result, settle} = ask({subject: 'a'});
  await settle(() => questions[0]!.resolve('first'));
  await settle(() => void [result.current.readAgain(), result.current.readAgain()]);
  await settle(() => questions[2]!.resolve('third'));
  await settle(() => questions[1]!.resolve('second'));
  expect(result.current.data).toBe('third');
});
