import {fireEvent, render, screen} from '@testing-library/react-native';
import {Image} from 'react-native';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {Avatar} from './Avatar';

it('shows the letter in place of a picture that cannot be drawn', async () => {
  await render(<Avatar size={36} letter="林" picture="blob:broken" />, {wrapper: ColorThemeProvider});
  const letter = () => screen.queryByText('林', {includeHiddenElements: true});
  expect(letter()).toBeNull();
  fireEvent(screen.UNSAFE_getByType(Image), 'error');
  expect(letter()).toBeOnTheScreen();
});
