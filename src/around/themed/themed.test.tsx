import {act, render, renderHook, screen} from '@testing-library/react-native';
import {StyleSheet} from 'react-native';
import {Badge} from './Badge';
import {Button} from './Button';
import {buttonVariants} from './buttonVariants';
import {Card} from '@/ui/themed/Card';
import {Input} from './Input';
import {createThemedStyles} from '@/ui/themed/styles';
import {themeManager} from '@/ui/themed/ThemeManager';
import {ThemeProvider, useSafeTheme, useTheme} from '@/ui/themed/ThemeProvider';
import {darkTheme, defaultTheme, lightTheme} from '@/ui/themed/themes';

beforeEach(() => jest.spyOn(console, 'log').mockImplementation());
afterEach(() => act(() => themeManager.setThemeMode('light')));

it('is light without a provider, whatever is asked for', () => {
  const {result} = renderHook(useSafeTheme);
  act(() => result.current.setMode('dark'));
  expect(result.current.theme).toBe(defaultTheme);
  expect(result.current.isLight).toBe(true);
  jest.spyOn(console, 'error').mockImplementation();
  expect(() => renderHook(useTheme)).toThrow('useTheme must be used within a ThemeProvider');
});

it('switches the theme in every provider', () => {
  const first = renderHook(useTheme, {wrapper: ThemeProvider}).result;
  const second = renderHook(useTheme, {wrapper: ThemeProvider}).result;
  act(() => first.current.setMode('dark'));
  expect([first.current.theme, second.current.theme]).toEqual([darkTheme, darkTheme]);
  act(() => first.current.setMode('system'));
  expect(first.current).toMatchObject({theme: lightTheme, mode: 'system', isSystem: true, isLight: true});
  expect(second.current).toMatchObject({theme: lightTheme, mode: 'light'});
  act(() => first.current.toggleMode());
  expect(second.current.mode).toBe('light');
});

it('builds styles once for each theme record', () => {
  const factory = jest.fn(() => ({box: {}}));
  const stylesFor = createThemedStyles(factory);
  for (let draws = 0; draws < 1000; draws += 1) stylesFor(draws % 2 ? lightTheme : darkTheme);
  expect(factory).toHaveBeenCalledTimes(2);
});

it('draws buttons and badges by their variant, and as the default for an unknown one', () => {
  render(
    <>
      <Button variant="link">链接</Button>
      <Button disabled style={{opacity: 0.7}}>
        停用
      </Button>
      <Badge variant={'primary' as 'default'}>新</Badge>
    </>,
  );
  const text = (label: string) => StyleSheet.flatten(screen.getByText(label).props.style);
  expect(text('链接')).toMatchObject({color: '#f97316', textDecorationLine: 'underline', fontSize: 14});
  expect(text('新')).toMatchObject({color: '#ffffff', fontSize: 12});
  const stopped = screen.getByRole('button', {name: '停用'});
  expect(stopped).toBeDisabled();
  expect(StyleSheet.flatten(stopped.props.style).opacity).toBe(0.7);
});

it('lets a card take the spacing that its owner gives it', () => {
  render(<Card testID="card" style={{padding: 3}} />);
  const {padding, paddingHorizontal, paddingVertical} = StyleSheet.flatten(
    screen.getByTestId('card').props.style,
  );
  expect([padding, paddingHorizontal, paddingVertical]).toEqual([3, undefined, undefined]);
});

it('chooses keyboard and secrecy by the type of input', () => {
  render(
    <>
      <Input placeholder="邮箱" type="email" />
      <Input placeholder="电话" type="email" keyboardType="phone-pad" />
      <Input placeholder="密码" type="password" />
    </>,
  );
  const field = (placeholder: string) => screen.getByPlaceholderText(placeholder).props;
  expect(field('邮箱').keyboardType).toBe('email-address');
  expect(field('电话').keyboardType).toBe('phone-pad');
  expect(field('密码').secureTextEntry).toBe(true);
});

it('names the classes of a button', () => {
  expect(buttonVariants()).toMatch(/^inline-flex .*bg-primary .*h-9 px-4 py-2$/);
  expect(buttonVariants({variant: 'ghost', size: 'icon'})).toMatch(/hover:text-accent-foreground size-9$/);
});
