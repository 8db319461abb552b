import {act, renderHook} from '@testing-library/react-native';
import {useChatNameForm} from './useChatNameForm';

it('stores a name once, and closes the form it was typed in, no later one', async () => {
  const answers: ((reason?: string) => void)[] = [];
  const onClose = jest.fn();
  const store = jest.fn(() => new Promise<string | undefined>(resolve => answers.push(resolve)));
  const {result, rerender} = renderHook(
    (id: number | undefined) => useChatNameForm({chat: id ? {id, name: '阀门'} : undefined, store, onClose}),
    {initialProps: 1},
  );
  act(() => result.current.field.onChangeText('球阀'));
  act(() => void result.current.save());
  act(() => void result.current.save());
  expect(store.mock.calls).toEqual([['球阀']]);

  rerender(undefined);
  rerender(2);
  await act(async () => answers[0]!('名称太长'));
  expect(result.current.field).toMatchObject({value: '阀门', showError: false});
  expect(onClose).not.toHaveBeenCalled();

  act(() => void result.current.save());
  await act(async () => answers[1]!('名称太长'));
  expect(result.current.field.errorMessage).toBe('名称太长');
  act(() => void result.current.save());
  await act(async () => answers[2]!());
  expect(onClose).toHaveBeenCalledTimes(1);
});
