import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {Modal, Text, TextInput, type TextInputInstance} from 'react-native';
import {showToast} from '@/core/toast';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {GeneralInput} from '../controls/GeneralInput';
import {GeneralModal, type GeneralModalProps} from './GeneralModal';
import {ToastHost} from './ToastHost';

/** What the toolkit's stand-in does for every field. */
const nativeMethods = jest.requireActual<{default: {focus: () => void}}>(
  '@react-native/jest-preset/jest/MockNativeMethods',
).default;

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const nothing = () => {};

function open(props: Partial<GeneralModalProps>) {
  const calls = {close: 0, confirm: 0};
  render(
    <GeneralModal
      visible
      title="编辑"
      onClose={() => (calls.close += 1)}
      onConfirm={() => (calls.confirm += 1)}
      {...props}
    />,
    {wrapper: ColorThemeProvider},
  );
  return calls;
}

const pressButton = (name: string) => () => fireEvent.press(screen.getByRole('button', {name}));
const tapBeside = () => {
  const beside = screen.queryByTestId('modal-backdrop', {includeHiddenElements: true});
  if (beside) fireEvent.press(beside);
};
const goBack = () => screen.UNSAFE_getByType(Modal).props.onRequestClose?.();

function drag(...moves: number[]) {
  const handle = screen.getByTestId('modal-handle');
  const at = (pageY: number) => ({nativeEvent: {pageY: 500 + pageY}});
  fireEvent(handle, 'responderGrant', at(0));
  for (const move of moves) fireEvent(handle, 'responderMove', at(move));
  fireEvent(handle, 'responderRelease', at(moves.at(-1) ?? 0));
}

it.each<[string, Partial<GeneralModalProps>, () => void, {close: number; confirm: number}]>([
  ['a tap beside it closes', {}, tapBeside, {close: 1, confirm: 0}],
  ['the back action closes', {}, goBack, {close: 1, confirm: 0}],
  ['no tap beside it closes when not closable', {closable: false}, tapBeside, {close: 0, confirm: 0}],
  ['no back action closes when not closable', {closable: false}, goBack, {close: 0, confirm: 0}],
  ['cancel closes even then', {closable: false}, pressButton('取消'), {close: 1, confirm: 0}],
  ['the cross closes', {singleButton: true}, pressButton('关闭'), {close: 1, confirm: 0}],
  ['confirm only confirms', {}, pressButton('确认'), {close: 0, confirm: 1}],
  ['a disabled confirm does nothing', {confirmDisabled: true}, pressButton('确认'), {close: 0, confirm: 0}],
  ['100 down stays', {fromBottom: true}, () => drag(60, 100), {close: 0, confirm: 0}],
  ['101 down closes', {fromBottom: true}, () => drag(60, 101), {close: 1, confirm: 0}],
  [
    'no pull closes when not closable',
    {fromBottom: true, closable: false},
    () => drag(101),
    {close: 0, confirm: 0},
  ],
  ['down and up again stays', {fromBottom: true}, () => drag(150, -10), {close: 0, confirm: 0}],
])('%s', (_rule, props, act, calls) => {
  const counted = open(props);
  act();
  expect(counted).toEqual(calls);
});

it('confirms once while the work is going on, and again after it', async () => {
  let finish = nothing;
  const onConfirm = jest.fn(() => new Promise<void>(resolve => (finish = resolve)));
  open({onConfirm});
  pressButton('确认')();
  pressButton('确认')();
  expect(onConfirm).toHaveBeenCalledTimes(1);
  await act(async () => finish());
  pressButton('确认')();
  expect(onConfirm).toHaveBeenCalledTimes(2);
  await act(async () => finish());
});

it('shows the form in a form only', () => {
  open({formContent: <Text>名称</Text>});
  expect(screen.getByText('名称')).toBeOnTheScreen();
  screen.rerender(<GeneralModal visible type="confirm" formContent={<Text>名称</Text>} onClose={nothing} />);
  expect(screen.queryByText('名称')).toBeNull();
});

it('gives a field the focus when the dialog stands, also when it is opened again as it leaves', () => {
  const focus = jest.spyOn(nativeMethods, 'focus');
  const draw = (visible: boolean) => (
    <GeneralModal
      visible={visible}
      formContent={<GeneralInput value="" autoFocus onChangeText={nothing} />}
      onClose={nothing}
    />
  );
  const pass = () => act(() => jest.advanceTimersByTime(200));
  const stand = () => act(() => void screen.UNSAFE_getByType(Modal).props.onShow());

  render(draw(true), {wrapper: ColorThemeProvider});
  pass();
  expect(focus).not.toHaveBeenCalled();
  stand();
  pass();
  expect(focus).toHaveBeenCalledTimes(1);

  screen.rerender(draw(false));
  screen.rerender(draw(true));
  pass();
  expect(focus).toHaveBeenCalledTimes(1);
  stand();
  pass();
  expect(focus).toHaveBeenCalledTimes(2);

  // The user is quicker, and has gone to another field.
  screen.rerender(draw(false));
  screen.rerender(draw(true));
  jest.spyOn(TextInput.State, 'currentlyFocusedInput').mockReturnValueOnce({} as TextInputInstance);
  stand();
  pass();
  expect(focus).toHaveBeenCalledTimes(2);
});

it('adds nothing to the screen while closed', () => {
  render(<GeneralModal visible={false} title="编辑" onClose={nothing} />, {wrapper: ColorThemeProvider});
  expect(screen.toJSON()).toBeNull();
});

it('shows a toast above itself, and leaves it to the screen as it closes', () => {
  const draw = (visible: boolean) => (
    <>
      <ToastHost />
      <GeneralModal visible={visible} title="编辑" onClose={nothing} />
    </>
  );
  render(draw(true), {wrapper: ColorThemeProvider});
  act(() => showToast('保存失败', 'error'));
  const inDialog = screen.UNSAFE_getByType(Modal).findAll(node => node.props.children === '保存失败');
  expect(inDialog).not.toHaveLength(0);

  screen.rerender(draw(false));
  expect(screen.getByText('保存失败')).toBeOnTheScreen();
});
