import {fireEvent, render, screen} from '@testing-library/react-native';
import {Text} from 'react-native';
import {ColorThemeProvider} from './ColorThemeProvider';
import {ScreenBoundary} from './ScreenBoundary';

let isBroken = true;

function Screen() {
  if (isBroken) throw new Error('broken');
  return <Text>对话</Text>;
}

const page = (subject: string) => (
  <ColorThemeProvider>
    <ScreenBoundary subject={subject} header={<Text>返回</Text>}>
      <Screen />
    </ScreenBoundary>
  </ColorThemeProvider>
);

beforeEach(() => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  isBroken = true;
  render(page('/chat'));
  isBroken = false;
});

it('leaves the way back', () => {
  expect(screen.getByText('返回')).toBeTruthy();
});

it.each([
  ['on request', () => fireEvent.press(screen.getByText('重新加载'))],
  ['for another subject', () => screen.rerender(page('/file'))],
])('draws again %s', (_when, act) => {
  act();
  expect(screen.getByText('对话')).toBeTruthy();
});
