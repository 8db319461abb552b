import {fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {json, TestServer} from '@/testing/testServer';
import {AuthProvider} from '@/core/session/AuthProvider';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {ComplaintGuidelines, MobileAlgoPage} from './legalPages';

const open = (Page: typeof MobileAlgoPage) =>
  render(
    <ColorThemeProvider>
      <AuthProvider>
        <NavigationProvider>
          <Page />
        </NavigationProvider>
      </AuthProvider>
    </ColorThemeProvider>,
  );

let server: TestServer;
const logged = jest.fn();

beforeEach(() => {
  logged.mockClear();
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  jest.spyOn(console, 'error').mockImplementation(logged);
  server = new TestServer();
});

it('shows the text of the backend under a title of its own, to anybody', async () => {
  server.replyWith({data: {content: '# 关于算法'}});
  open(MobileAlgoPage);
  expect(await screen.findByText('关于算法')).toBeTruthy();
  expect(screen.getByText('算法公示说明')).toBeTruthy();
  expect(server.last?.path).toBe('/documentation?key=ALGO');
  expect(server.last?.headers).not.toHaveProperty('Authorization');
});

it.each([
  ['a refusal', () => json({error: '出错了'}, 500)],
  ['an answer without a document', () => json({})],
])('says that it failed after %s, and tries again when asked', async (_case, answer) => {
  server.replyWith(answer);
  open(ComplaintGuidelines);
  await waitFor(() =>
    expect(logged).toHaveBeenCalledWith('Failed to fetch complaint guidelines content:', expect.any(Error)),
  );
  server.replyWith({data: {content: '# 投诉'}});
  fireEvent.press(await screen.findByText('重试'));
  expect(await screen.findByText('投诉')).toBeTruthy();
});
