import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {AuthProvider} from '@/core/session/AuthProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ApprovalPage} from './ApprovalPage';

// Counts how often the table is drawn, and draws it.
const mockDrawn = jest.fn();
jest.mock('./parts/DataTable', () => {
  const table = jest.requireActual<typeof import('./parts/DataTable')>('./parts/DataTable');
  const DataTable: typeof table.DataTable = props => {
    mockDrawn();
    return table.DataTable(props);
  };
  return {...table, DataTable};
});

it('draws its table once for twenty edits, with the answer to the last', async () => {
  muteConsole();
  await signIn('T1');
  const answers: (() => void)[] = [];
  new TestServer().replyWith(({path}: SentRequest) => {
    const email = new URLSearchParams(path.split('?')[1]).get('email');
    const reply = json({items: [{id: 1, email: email ?? 'first', approval_status: 'pending'}], total: 1});
    return email ? new Promise(resolve => answers.push(() => resolve(reply))) : reply;
  });
  render(
    <ColorThemeProvider>
      <AuthProvider>
        <NavigationProvider>
          <ApprovalPage />
        </NavigationProvider>
      </AuthProvider>
    </ColorThemeProvider>,
  );
  await screen.findByText('邮箱：first');

  mockDrawn.mockClear();
  for (let edit = 1; edit <= 20; edit++)
    fireEvent.changeText(screen.getByPlaceholderText('搜索邮箱'), `a${edit}`);
  await waitFor(() => expect(answers).toHaveLength(20));
  for (const answer of [...answers.slice(10), ...answers.slice(0, 10)]) await act(async () => answer());
  expect(screen.getByText('邮箱：a20')).toBeTruthy();
  expect(mockDrawn).toHaveBeenCalledTimes(1);
});
