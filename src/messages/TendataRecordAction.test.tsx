import {fireEvent, render, screen, within} from '@testing-library/react-native';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {TendataRecordAction} from './TendataRecordAction';

const record = (id: unknown, members: object = {}) => ({id, ...members});
const tables = (records: unknown) => (
  <ColorThemeProvider>
    <TendataRecordAction record={records} />
  </ColorThemeProvider>
);
const elevenImports = Array.from({length: 11}, (_, place) => record(place, {date: `第${place + 1}天`}));
const days = () => screen.queryAllByText(/^第/).map(({props}) => props.children as string);
const cells = (title: string) =>
  within(screen.getByLabelText(title))
    .getAllByRole('cell')
    .map(({props}) => props.children as string);

it('shows purchases ten at a time and exports apart', () => {
  render(
    tables([...elevenImports, record(20, {role: ' exporter '}), record(21, {role: 'agent'}), record('')]),
  );
  const purchases = within(screen.getByLabelText('采购数据'));
  expect(purchases.getByText('1-10 / 11')).toBeTruthy();
  expect(purchases.getByText('上一页')).toBeDisabled();
  fireEvent.press(purchases.getByText('下一页'));
  expect(purchases.getByText('11-11 / 11')).toBeTruthy();
  expect(days()).toEqual(['第11天']);
  expect(purchases.getByText('下一页')).toBeDisabled();
  const exports = within(screen.getByLabelText('出口数据'));
  expect(exports.queryByText('下一页')).toBeNull();

  // Another number of exports begins both tables anew.
  screen.rerender(tables(elevenImports));
  expect(days()).toHaveLength(10);
  expect(screen.queryByText('出口数据')).toBeNull();
});

it('names places by the table and writes amounts as numbers', () => {
  const places = {placeOfOriginCn: '中国', placeOfDestinationCn: '德国'};
  render(
    tables([
      record(1, {...places, sumOfUsd: 12345.5, hsCode: ['848180', ' ', '848190'], goodsDesc: 'VALVES'}),
      record(2, {...places, role: 'exporter', sumOfUsd: ' 2000 '}),
    ]),
  );
  expect(cells('采购数据')).toEqual(['-', '848180\n848190', '-', '中国', '12,345.5']);
  expect(cells('出口数据')).toEqual(['-', '-', '-', '德国', '2,000']);
});

it.each([undefined, 'no list', [], [{role: 'importer'}]])('shows nothing for %j', records => {
  render(tables(records));
  expect(screen.toJSON()).toBeNull();
});

it.each([
  // The goods and two columns at one side of them are whole, and so they are after a step to the other side.
  [400, 609],
  [700, 700],
])('lays a table out in an area %i wide', (area, width) => {
  render(tables([record(1)]));
  fireEvent(screen.getByTestId('trade-area'), 'layout', {nativeEvent: {layout: {width: area}}});
  expect(screen.getByTestId('trade-table')).toHaveStyle({width});
});
