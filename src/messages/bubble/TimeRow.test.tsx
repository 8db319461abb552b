import {render, screen} from '@testing-library/react-native';
import {noteServerTime} from '@/core/serverClock';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {TimeRow} from './TimeRow';

afterEach(() => noteServerTime(new Date().toISOString()));

it.each([-10, 0, 10])('calls a new message new on a device whose clock is %s minutes ahead', minutes => {
  const created = new Date(Date.now() - minutes * 60_000).toISOString();
  noteServerTime(created);
  render(
    <ColorThemeProvider>
      <TimeRow createdAt={created} hasAvatar={false} />
    </ColorThemeProvider>,
  );
  expect(screen.getByText('刚刚')).toBeOnTheScreen();
});
