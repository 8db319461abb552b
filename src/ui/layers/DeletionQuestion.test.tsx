import {act, fireEvent, render, screen} from '@testing-library/react-native';
import {useState} from 'react';
import {Text} from 'react-native';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {DeletionQuestion} from './DeletionQuestion';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const answers = new Map<string, (isDone?: boolean) => void>();

function Host() {
  const [name, setName] = useState<string>();
  return (
    <>
      <Text onPress={() => setName('甲')}>甲</Text>
      <Text onPress={() => setName('乙')}>乙</Text>
      <DeletionQuestion
        subject={name}
        title={`删除${name}`}
        onDelete={subject => new Promise(resolve => answers.set(subject, resolve))}
        onClose={() => setName(undefined)}
      />
    </>
  );
}

const press = (button: string) => fireEvent.press(screen.getByRole('button', {name: button}));
const settle = (change: () => void) =>
  act(async () => {
    change();
    await jest.advanceTimersByTimeAsync(1000);
  });

it('closes with the end of what it asks about, and of nothing else', async () => {
  render(<Host />, {wrapper: ColorThemeProvider});
  await settle(() => fireEvent.press(screen.getByText('甲')));
  press('确认');
  await settle(() => press('取消'));
  await settle(() => fireEvent.press(screen.getByText('乙')));
  await settle(() => answers.get('甲')!());
  expect(screen.getByText('删除乙')).toBeTruthy();

  press('确认');
  await settle(() => answers.get('乙')!(false));
  expect(screen.getByText('删除乙')).toBeTruthy();
  press('确认');
  await settle(() => answers.get('乙')!(true));
  expect(screen.queryByText('删除乙')).toBeNull();
});
