import {fireEvent, render, screen} from '@testing-library/react-native';
import {useState} from 'react';
import {Pressable, Text} from 'react-native';
import {dropStrayPresses} from './strayPresses';

const heard: string[] = [];

/** Its first press turns the button into another one, and brings a new one under the finger. */
function Screen() {
  const [isSent, setIsSent] = useState(false);
  const label = isSent ? '停止生成' : '发送';
  return (
    <>
      <Pressable aria-label={label} onPress={() => (heard.push(label), setIsSent(true))} />
      <Pressable aria-label="加" onPress={() => heard.push('加')} />
      {isSent && (
        <Pressable onPress={() => heard.push('关闭')}>
          <Text>关闭</Text>
        </Pressable>
      )}
    </>
  );
}

it('passes over the second half of a double press where the first has changed what is there', () => {
  // On a slow phone each press is heard long after it was made.
  jest.useFakeTimers({now: 1000});
  dropStrayPresses();
  render(<Screen />);
  const press = (timestamp: number, element: Parameters<typeof fireEvent.press>[0], pageX = 50) => {
    jest.advanceTimersByTime(2000);
    fireEvent.press(element, {nativeEvent: {pageX, pageY: 50, timestamp}});
  };

  press(1000, screen.getByLabelText('发送'));
  press(1400, screen.getByLabelText('停止生成'));
  press(1400, screen.getByText('关闭'));
  expect(heard).toEqual(['发送']);

  press(1900, screen.getByLabelText('加'));
  press(1900, screen.getByLabelText('加'));
  // Somebody quick with two fingers.
  press(1900, screen.getByText('关闭'), 200);
  expect(heard).toEqual(['发送', '加', '加', '关闭']);
});
