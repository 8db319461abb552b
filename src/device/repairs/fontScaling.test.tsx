import {render, screen} from '@testing-library/react-native';
import {Text, TextInput} from 'react-native';
import {switchFontScalingOff} from './fontScaling';

it('keeps texts and inputs at their designed size, unless one asks for scaling', () => {
  switchFontScalingOff();
  render(
    <>
      <Text>固定</Text>
      <Text allowFontScaling>可变</Text>
      <TextInput placeholder="输入" />
    </>,
  );
  expect(screen.getByText('固定').props.allowFontScaling).toBe(false);
  expect(screen.getByText('可变').props.allowFontScaling).toBe(true);
  expect(screen.getByPlaceholderText('输入').props.allowFontScaling).toBe(false);
  expect(TextInput.State.currentlyFocusedInput).toBeDefined();
});
