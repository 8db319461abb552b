import {fireEvent, render, screen} from '@testing-library/react-native';
import {readTradeFile, type TendataCompanyFile, type TendataTrade} from '@/api/tradeFile';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {TendataViewer} from './TendataViewer';

const viewer = (data?: TendataCompanyFile) => (
  <ColorThemeProvider>
    <TendataViewer data={readTradeFile(data)} />
  </ColorThemeProvider>
);
const texts = () =>
  screen.queryAllByText(/./).map(({props}) =>
    [props.children]
      .flat(3)
      .filter(part => part !== false)
      .join(''),
  );

const imports = (count: number): TendataTrade[] =>
  Array.from({length: count}, (_, id) => ({id, catalog: 'imports', goodsDesc: [`阀门${id + 1}`]}));

it.each<[string, TendataCompanyFile | undefined, string[], string[]]>([
  ['no record', undefined, ['暂无数据'], ['贸易统计']],
  [
    'next to nothing',
    {query_company_name: '', contacts: [{id: 'a'}]},
    ['企业信息', '贸易统计', 'OTHER', '数据更新时间: 未知'],
    ['基本信息', '联系方式', '贸易数据'],
  ],
  [
    'empty phone numbers and kinds that it does not know',
    {
      query_company_name: 'Nord',
      basic_info: {
        contactMethods: [
          {type: 'phone', value: ''},
          {type: 'pager', value: '7'},
        ],
      },
      trade_data: [{id: 1, catalog: 'other' as 'imports'}],
    },
    ['Nord', '基本信息', '贸易数据'],
    ['联系方式', '进口记录 (1)'],
  ],
  [
    'dates and amounts',
    {
      query_company_name: 'Nord',
      updated_at: '2026-01-05T08:03:09.123456',
      basic_info: {
        incorporationDate: '1989-09-04T12:00:00',
        totalImportTrades: 1203,
        contactMethods: [{type: 'email', value: 'a@b.de'}],
      },
      trade_data: [
        {
          id: 1,
          catalog: 'exports',
          date: '2026-01-05T12:00:00',
          sumOfUsd: 12345.5,
          quantity: 20,
          hsCode: ['391731', '848180'],
          goodsDesc: ['PLASTIC HOSES', 'BALL VALVES'],
          exporter: 'Nord',
        },
        {id: 2, catalog: 'exports', date: '去年', sumOfUsd: 0, quantity: 0},
        {id: 3, catalog: 'exports', date: '2026-01-04', sumOfUsd: '2,000.50'},
        {id: 4, catalog: 'exports', sumOfUsd: '15000'},
      ],
    },
    [
      '1989/9/4',
      '2026/1/5',
      '2026/1/4',
      '$12,345.5',
      '1,203',
      'a@b.de',
      'PLASTIC HOSES',
      'BALL VALVES',
      'HS: 391731\nHS: 848180\n数量: 20',
      '供应商: Nord',
      '去年',
      '$2,000.50',
      '$15,000',
      '出口记录 (4)',
    ],
    ['$0', '数量: 0', '进口记录 (0)'],
  ],
])('shows %s', (_case, data, shown, missing) => {
  render(viewer(data));
  const all = texts();
  expect(all).toEqual(expect.arrayContaining(shown));
  for (const text of missing) expect(all).not.toContain(text);
});

it('pages five at a time and begins anew with another file', () => {
  render(viewer({query_company_name: 'A', trade_data: imports(12)}));
  fireEvent.press(screen.getByText('下一页'));
  expect(screen.getByText('6-10 / 12')).toBeTruthy();
  expect(screen.getByText('阀门6')).toBeTruthy();
  screen.rerender(viewer({query_company_name: 'B', trade_data: imports(6)}));
  expect(screen.getByText('1-5 / 6')).toBeTruthy();
  screen.rerender(viewer({query_company_name: 'C', trade_data: imports(5)}));
  expect(screen.queryByText('下一页')).toBeNull();
});

it('turns a page without going through all records', () => {
  let reads = 0;
  const trades = imports(10_000).map(({id}) => ({
    id,
    get catalog() {
      reads += 1;
      return 'imports' as const;
    },
  }));
  render(viewer({query_company_name: 'A', trade_data: trades}));
  reads = 0;
  fireEvent.press(screen.getByText('下一页'));
  expect(screen.getByText('6-10 / 10000')).toBeTruthy();
  expect(reads).toBe(0);
});
