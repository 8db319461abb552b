import {fireEvent, render, screen} from '@testing-library/react-native';
import {Text} from 'react-native';
import {ColorThemeProvider} from '../ColorThemeProvider';
import {countFitting} from '../layout/FittingRow';
import {CustomerTagTabs} from './CustomerTagTabs';

it.each([
  ['all before the row is laid out', 0, 3],
  ['all that fill it exactly', 316, 3],
  ['those that leave room for the control', 315, 2],
  ['one that touches the control', 140, 1],
  ['none when the first is too wide', 139, 0],
])('a row shows %s', (_rule, room, count) => {
  expect(countFitting([100, 100, 100], {room, gap: 8, moreWidth: 32})).toBe(count);
});

it('goes to the first tab when the active one is closed, and a last one has no cross', () => {
  const tabs = ['甲', '乙', '丙'].map(key => ({key, label: key, content: <Text>{`${key}的内容`}</Text>}));
  render(<CustomerTagTabs defaultTabs={tabs} defaultActiveKey="丙" />, {wrapper: ColorThemeProvider});
  expect(screen.queryByText('甲的内容')).toBeNull();
  fireEvent.press(screen.getByLabelText('关闭 丙'));
  expect(screen.getByText('甲的内容')).toBeTruthy();
  fireEvent.press(screen.getByLabelText('关闭 乙'));
  expect(screen.queryByLabelText('关闭 甲')).toBeNull();
});
