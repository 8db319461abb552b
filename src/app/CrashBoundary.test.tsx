import {fireEvent, render, screen} from '@testing-library/react-native';
import {Text} from 'react-native';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {CrashBoundary} from './CrashBoundary';

it('offers to draw again after a failure', () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  let isBroken = true;
  const Screen = () => {
    if (isBroken) throw new Error('broken');
    return <Text>对话</Text>;
  };
  render(
    <ColorThemeProvider>
      <CrashBoundary>
        <Screen />
      </CrashBoundary>
    </ColorThemeProvider>,
  );
  isBroken = false;
  fireEvent.press(screen.getByText('重新加载'));
  expect(screen.getByText('对话')).toBeTruthy();
});
