import {fireEvent, render, screen} from '@testing-library/react-native';
import {Text} from 'react-native';
import {GrowingList} from './GrowingList';

const WINDOW = 2000;
const ROW = 67;

it('asks for more rows until they fill a tall window', () => {
  const onEndReached = jest.fn();
  const list = (count: number) => (
    <GrowingList
      testID="list"
      contentContainerStyle={{flexGrow: 1}}
      data={Array.from({length: count}, (_, at) => `${at}`)}
      renderItem={({item}) => <Text>{item}</Text>}
      onEndReached={onEndReached}
    />
  );
  render(list(0));
  fireEvent(screen.getByTestId('list'), 'layout', {nativeEvent: {layout: {width: 300, height: WINDOW}}});
  const asked = [0, 20, 25, 40].map(count => {
    screen.rerender(list(count));
    onEndReached.mockClear();
    fireEvent(screen.getByTestId('list'), 'contentSizeChange', 300, count * ROW);
    return onEndReached.mock.calls.length;
  });
  expect(asked).toEqual([0, 1, 1, 0]);
});
