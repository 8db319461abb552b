import {act, render} from '@testing-library/react-native';
import type {EmailMessage} from '@/api/email';
import {EmailContext} from '@/state/email/EmailProvider';
import {createEmailStore} from '@/state/email/emailStore';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {MailRows} from './list/MailRows';

const noPress = () => {};

it.each([15, 1500])('draws two rows when the choice among %i mails moves', count => {
  const drawn: number[] = [];
  const mailOf = (id: number): EmailMessage => ({
    id,
    uid: id,
    from: 'Li',
    from_email: '',
    preview: '',
    date: '',
    internaldate: '',
    get subject() {
      drawn.push(id);
      return 'Valves';
    },
  });
  const {store} = createEmailStore();
  store.getState().setSelectedEmailId(1);
  render(
    <ColorThemeProvider>
      <EmailContext.Provider value={store}>
        <MailRows
          mails={Array.from({length: count}, (_, id) => mailOf(id))}
          listKey="1-INBOX"
          isInPanel
          isReplacing={false}
          mayLoadMore={false}
          endWithin={0.5}
          footer={null}
          onOpen={noPress}
        />
      </EmailContext.Provider>
    </ColorThemeProvider>,
  );
  drawn.length = 0;
  act(() => store.getState().setSelectedEmailId(4));
  expect(drawn).toEqual([1, 4]);
});
