import {act, fireEvent, render, screen, userEvent} from '@testing-library/react-native';
import {Profiler, type ReactElement} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {GeneralPressable, type GeneralPressableProps} from '../GeneralPressable';
import {GeneralMobileHeader} from '../layout/GeneralMobileHeader';
import {GeneralInput} from './GeneralInput';
import {NextStepButton} from './NextStepButton';
import {OtpInput} from './OtpInput';

const draw = (element: ReactElement) => render(element, {wrapper: ColorThemeProvider});
const styleOf = (name: string) => StyleSheet.flatten(screen.getByTestId(name).props.style);
const nothing = () => {};

/** Puts a finger down and leaves it there. */
function press(name: string) {
  const nativeEvent = {timestamp: Date.now(), touches: [], pageX: 0, pageY: 0};
  const event = {nativeEvent, persist: nothing, dispatchConfig: {registrationName: 'onResponderGrant'}};
  fireEvent(screen.getByTestId(name), 'responderGrant', event);
  act(() => jest.advanceTimersByTime(200));
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

describe('a pressable', () => {
  const OVERLAY = 'rgba(154, 177, 199, 0.12)';
  const hold = (props: GeneralPressableProps) => {
    draw(
      <GeneralPressable testID="surface" {...props}>
        <Text>内容</Text>
      </GeneralPressable>,
    );
    press('surface');
    const surface = screen.getByTestId('surface');
    const overlay = surface.findAll(
      node => StyleSheet.flatten(node.props.style)?.backgroundColor === OVERLAY,
    )[0];
    return {
      opacity: styleOf('surface')?.opacity,
      overlayRadius: overlay && StyleSheet.flatten(overlay.props.style).borderRadius,
    };
  };

  it.each<[string, GeneralPressableProps, Partial<ReturnType<typeof hold>>]>([
    ['its own corners', {style: {borderRadius: 12}}, {overlayRadius: 12}],
    ['the first corners of a list', {style: [{borderRadius: 8}, {borderRadius: 16}]}, {overlayRadius: 8}],
    ['no overlay when dimmed', {hoverType: 'opacity'}, {opacity: 0.8}],
    ['the hover style over the dimming', {hoverType: 'opacity', hoverStyle: {opacity: 1}}, {opacity: 1}],
    ['nothing without hover', {hoverEnabled: false, hoverStyle: {opacity: 0.1}}, {}],
    ['the disabled look alone', {disabled: true, style: {opacity: 0.9}}, {opacity: 0.4}],
    ['no dimming on wish', {disabled: true, disabledOpecity: 1}, {opacity: 1}],
  ])('shows %s while held', (_rule, props, look) => {
    expect(hold(props)).toEqual(look);
  });

  it('redraws alone in a list', () => {
    const redrawn: string[] = [];
    draw(
      <View>
        {Array.from({length: 100}, (_, index) => (
          <Profiler key={index} id={`${index}`} onRender={id => redrawn.push(id)}>
            <GeneralPressable testID={`row ${index}`} />
          </Profiler>
        ))}
      </View>,
    );
    redrawn.length = 0;
    press('row 7');
    expect(new Set(redrawn)).toEqual(new Set(['7']));
  });
});

it('shows an error when told to, with a text of its own if need be', () => {
  draw(<GeneralInput label="邮箱" required value="" onChangeText={nothing} errorMessage="无效" autoError />);
  expect(screen.queryByText('无效')).toBeNull();
  screen.rerender(
    <GeneralInput label="邮箱" required value="" onChangeText={nothing} errorMessage="" showError />,
  );
  expect(screen.getByText('请检查输入内容')).toBeOnTheScreen();
});

it('counts a long text, and keeps the country code out of a phone number', async () => {
  const changed = jest.fn();
  draw(
    <>
      <GeneralInput
        label="反馈"
        multiline
        value="十二个字的反馈写在这里呀"
        maxLength={300}
        onChangeText={nothing}
      />
      <GeneralInput label="备注" multiline value="" onChangeText={nothing} />
      <GeneralInput label="手机号" type="phone" value="" onChangeText={changed} />
    </>,
  );
  expect(screen.getByText('12/300')).toBeOnTheScreen();
  expect(screen.getByText('0/999')).toBeOnTheScreen();
  expect(screen.getByText('+86')).toBeOnTheScreen();
  await userEvent
    .setup({advanceTimers: jest.advanceTimersByTime})
    .paste(screen.getByLabelText('手机号'), '138');
  expect(changed).toHaveBeenCalledWith('138');
});

it('leaves the look of a resting code button as it is', async () => {
  const onPress = jest.fn();
  draw(<GeneralInput value="" otpConfig={{text: '59s', disabled: true, onPress}} />);
  await userEvent.setup({advanceTimers: jest.advanceTimersByTime}).press(screen.getByText('59s'));
  expect(onPress).not.toHaveBeenCalled();
  expect(screen.getByText('59s')).toHaveStyle({color: 'rgba(64, 210, 191, 1)'});
});

it('keeps a busy button pressable unless it is disabled', async () => {
  const user = userEvent.setup({advanceTimers: jest.advanceTimersByTime});
  const onPress = jest.fn();
  draw(<NextStepButton loading onPress={onPress} />);
  await user.press(screen.getByRole('button', {name: '发送中...'}));
  expect(onPress.mock.calls).toEqual([[]]);
  screen.rerender(<NextStepButton disabled onPress={onPress} />);
  await user.press(screen.getByRole('button', {name: '下一步'}));
  expect(onPress).toHaveBeenCalledTimes(1);
});

it.each([
  ['', [], 0],
  ['123', ['1', '2', '3'], 3],
  ['123456', ['1', '2', '3', '4', '5', '6'], -1],
  ['12345678', ['1', '2', '3', '4', '5', '6'], -1],
])('spreads the code "%s" over its boxes', (value, digits, active) => {
  draw(<OtpInput value={value} onChangeText={nothing} />);
  expect(screen.queryAllByText(/^.$/, {includeHiddenElements: true}).map(box => box.props.children)).toEqual(
    digits,
  );
  const boxes = screen.root.findAll(
    node => typeof node.type === 'string' && StyleSheet.flatten(node.props.style)?.width === 48,
  );
  expect(boxes.findIndex(box => StyleSheet.flatten(box.props.style).borderWidth === 2)).toBe(active);
});

it.each([
  ['', '123 456', '123456'],
  ['', '您的验证码是 987654，5分钟内有效', '987654'],
  ['', '12345678', '123456'],
  ['123', '12', '12'],
  ['123', '123a', undefined],
  ['123456', '1234567', undefined],
  ['123456', '987 654', '987654'],
  ['123456', '987654，5分钟内有效', '987654'],
  ['123456', '123456987654', '987654'],
  ['12', '1987 6542', '987654'],
])('turns "%s" in the code field, replaced by "%s", into %s', (value, text, code) => {
  const onChangeText = jest.fn();
  draw(<OtpInput value={value} onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('验证码'), text);
  expect(onChangeText.mock.calls).toEqual(code === undefined ? [] : [[code]]);
});

it.each(['1234567', '7123456', '1273456'])('begins a new code with the digit added in "%s"', text => {
  const onChangeText = jest.fn();
  draw(<OtpInput value="123456" onChangeText={onChangeText} startsAnew />);
  fireEvent.changeText(screen.getByLabelText('验证码'), text);
  expect(onChangeText.mock.calls).toEqual([['7']]);
});

it('selects a code that was left in its field, and never one that is being typed', () => {
  const field = () => screen.getByLabelText('验证码');
  draw(<OtpInput value="12" onChangeText={nothing} />);
  expect(field().props.selectTextOnFocus).toBe(true);
  fireEvent(field(), 'focus');
  expect(field().props.selectTextOnFocus).toBe(false);
});

describe('a header', () => {
  const report = (name: string, width: number) =>
    fireEvent(screen.getByTestId(name), 'layout', {nativeEvent: {layout: {width, height: 32}}});
  const sides = () => ['header-left', 'header-right'].map(name => styleOf(name)?.width);

  it('gives both sides the width of the wider one', () => {
    const actions = <Text>更多</Text>;
    draw(<GeneralMobileHeader title="会话" rightActions={actions} />);
    report('header-left-actions', 32);
    expect(sides()).toEqual([undefined, undefined]);
    report('header-right-actions', 71.2);
    expect(sides()).toEqual([72, 72]);

    report('header-right-actions', 40);
    expect(sides()).toEqual([72, 72]);

    // The left side stays as it is and reports no width again.
    screen.rerender(<GeneralMobileHeader title="会话" />);
    expect(sides()).toEqual([32, 32]);
    screen.rerender(<GeneralMobileHeader title="会话" rightActions={actions} />);
    report('header-right-actions', 40);
    expect(sides()).toEqual([40, 40]);
  });

  it('leaves the title the room of a side that shows nothing', () => {
    draw(<GeneralMobileHeader title="会话" rightActions={<></>} />);
    report('header-left-actions', 32);
    report('header-right-actions', 0);
    expect(sides()).toEqual([32, 32]);
  });

  it('begins with the sides of the last visit, and takes its own as soon as they are known', async () => {
    const lastSides = {width: 0};
    const visit = () => draw(<GeneralMobileHeader rightActions={<Text>更多</Text>} lastSides={lastSides} />);
    visit();
    report('header-left-actions', 95);
    report('header-right-actions', 36);
    screen.unmount();

    visit();
    expect(sides()).toEqual([95, 95]);
    await screen.findByText('更多');
    report('header-left-actions', 80);
    report('header-right-actions', 36);
    expect(sides()).toEqual([80, 80]);
  });
});
