import {fireEvent, render, screen} from '@testing-library/react-native';
import {SafeAreaInsetsContext} from 'react-native-safe-area-context';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {MobileWebView} from './MobileWebView';

jest.mock('react-native-webview', () => ({WebView: 'WebView'}));

it.each([
  [undefined, ['', '帮助', '反馈']],
  ['我的分享', ['我的分享', '我的分享', '我的分享']],
])('given the title %s it heads the page with', (title, shown) => {
  render(<MobileWebView visible url="https://example.com/help" title={title} onClose={jest.fn()} />, {
    wrapper: ColorThemeProvider,
  });
  const page = () => screen.getByLabelText(/^(网页|帮助|反馈|我的分享)$/);
  const heading = () => screen.getByRole('heading').props.children;
  const titles = [heading()];
  const url = 'https://example.com';
  for (const next of ['帮助', '', '反馈']) {
    fireEvent(page(), 'navigationStateChange', {url, title: 'example.com', loading: true});
    fireEvent(page(), 'navigationStateChange', {url, title: next, loading: false});
    if (next) titles.push(heading());
  }
  expect(titles).toEqual(shown);
});

it('covers the page while it loads, also when the load fails', () => {
  render(<MobileWebView visible url="https://example.com" title="帮助" onClose={jest.fn()} />, {
    wrapper: ColorThemeProvider,
  });
  expect(screen.getByLabelText('加载中')).toBeOnTheScreen();
  fireEvent(screen.getByLabelText('帮助'), 'loadEnd');
  expect(screen.queryByLabelText('加载中')).toBeNull();
  fireEvent(screen.getByLabelText('帮助'), 'loadStart');
  expect(screen.getByLabelText('加载中')).toBeOnTheScreen();
});

it('says in Chinese that a page did not load, with a way to try again', () => {
  render(<MobileWebView visible url="https://example.com" title="帮助" onClose={jest.fn()} />, {
    wrapper: ColorThemeProvider,
  });
  render(screen.getByLabelText('帮助').props.renderError());
  expect(screen.getByText('加载失败')).toBeOnTheScreen();
  expect(screen.getByRole('button', {name: '重试'})).toBeEnabled();
});

it("ends the page above the system's bar", () => {
  render(
    <SafeAreaInsetsContext value={{top: 36, right: 0, bottom: 48, left: 0}}>
      <MobileWebView visible url="https://example.com" title="帮助" onClose={jest.fn()} />
    </SafeAreaInsetsContext>,
    {wrapper: ColorThemeProvider},
  );
  expect(screen.getByTestId('web-page')).toHaveStyle({marginBottom: 48});
});
