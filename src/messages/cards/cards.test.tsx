import {act, render, screen, waitFor} from '@testing-library/react-native';
import {Profiler, use, useLayoutEffect, type ReactElement, type ReactNode} from 'react';
import {Text} from 'react-native';
import type {StoreApi} from 'zustand';
import type {ChatCard, CompanyBasicSummary} from '@/state/chat/types';
import {CustomerContext} from '@/state/customers/CustomerProvider';
import type {CustomerContextValue, ProspectCompany} from '@/state/customers/types';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {signIn, TestServer} from '@/testing/testServer';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {ReadOnlyContext} from '../bubble/ReadOnlyContext';
import {ChatCardActionCard} from '../ChatCardActionCard';
import {CompanyBasicActionCard} from '../CompanyBasicActionCard';
import {ReportAction, type ReportActionProps} from '../ReportAction';
import {useProspectCount} from './useProspectCount';

const list = (members: Partial<ChatCard>) => ({id: 31, title: '采购商', status: '', ...members}) as ChatCard;
const company = (members: Partial<CompanyBasicSummary>) =>
  ({id: 1, display_name: '', ...members}) as CompanyBasicSummary;
const report = (members: ReportActionProps['action']) => members;

let customers: StoreApi<CustomerContextValue>;
/** Lets a test reach the customer book, which has been read. */
function Probe() {
  const book = use(CustomerContext)!;
  useLayoutEffect(() => {
    customers = book;
    book.setState({companiesPhase: 'read'});
  }, [book]);
  return null;
}

const show = (cards: ReactNode) =>
  render(
    <ColorThemeProvider>
      <MessageSurroundings>
        <Probe />
        {cards}
      </MessageSurroundings>
    </ColorThemeProvider>,
  );

beforeEach(async () => {
  jest.spyOn(console, 'log').mockImplementation(() => undefined);
  await signIn('T1');
  new TestServer().replyWith({data: [], total: 0});
});

// Local time is ahead of the server's by what the machine is set to.
const done = `${new Date().getFullYear()}-03-07T01:05:00.123456`;
const local = new Date(`${done.slice(0, -3)}Z`);
const at = `完成于 ${local.getMonth() + 1}-${local.getDate()} ${local.toTimeString().slice(0, 5)}`;
const press = () => undefined;

it.each<[string, () => ReactElement, string]>([
  [
    'a finished list',
    () => <ChatCardActionCard card={list({status: '已完成', updated_at: done})} onPress={press} />,
    `采购商，已完成，${at}，已找到 0 个客户`,
  ],
  [
    'a list without a status',
    () => <ChatCardActionCard card={list({updated_at: done})} onPress={press} />,
    '采购商，已完成，已找到 0 个客户',
  ],
  [
    'a list under way',
    () => <ChatCardActionCard card={list({status: '查找中', updated_at: done})} onPress={press} />,
    '采购商，查找中，已找到 0 个客户',
  ],
  [
    'a list whose answer was stopped',
    () => <ChatCardActionCard card={list({status: '查找中'})} answerType="CANCELLED" onPress={press} />,
    '采购商，已停止，已找到 0 个客户',
  ],
  [
    'a list whose answer has failed',
    () => <ChatCardActionCard card={list({status: '查找中'})} answerType="ERROR" onPress={press} />,
    '采购商，未完成，已找到 0 个客户',
  ],
  [
    'a company by its title',
    () => (
      <CompanyBasicActionCard
        companyBasic={company({title: ' Acme ', status: ' ', created_at: done})}
        onPress={press}
      />
    ),
    `Acme的AI分析，已完成，${at}`,
  ],
  [
    'a company without a name',
    () => (
      <CompanyBasicActionCard
        companyBasic={company({display_name: ' ', title: 'Acme', updated_at: 'x'})}
        onPress={press}
      />
    ),
    'AI 分析的AI分析，已完成',
  ],
  [
    'a report that begins',
    () => <ReportAction action={report({key: '', name: '', updated_at: done})} onPress={press} />,
    '报告正在生成中...，生成中…',
  ],
  [
    'a report by its file',
    () => (
      <ReportAction
        action={report({key: 'a/b/summary.md', updated_at: '', created_at: done})}
        onPress={press}
      />
    ),
    `summary.md，已完成，${at}`,
  ],
  [
    'a report by its folder',
    () => <ReportAction action={report({key: 'a/b/'})} onPress={press} />,
    'a/b/，已完成',
  ],
])('tells of %s', async (_what, card, label) => {
  show(card());
  await waitFor(() => expect(screen.getByRole('button').props.accessibilityLabel).toBe(label));
});

it("counts a colleague's list, however old it is", async () => {
  new TestServer().replyWith({data: [{id: 1, chat_card_ids: [31]}], total: 1});
  show(
    <ReadOnlyContext value={true}>
      <ChatCardActionCard card={list({})} onPress={press} />
    </ReadOnlyContext>,
  );
  await waitFor(() =>
    expect(screen.getByRole('button').props.accessibilityLabel).toBe('采购商，已完成，已找到 1 个客户'),
  );
});

it.each<[string, Partial<CustomerContextValue>, string]>([
  ['a book on its way', {companiesPhase: 'unread'}, '，客户加载中…'],
  ['a book that may be older than the list', {companiesPhase: 'read'}, '，客户加载中…'],
  ['a book that failed', {companiesPhase: 'failed'}, ''],
  ['a list read by itself', {companiesPhase: 'unread', chatCardPhases: {31: 'read'}}, '，已找到 0 个客户'],
])('counts no companies that may still come: %s', (_what, known, count) => {
  new TestServer().replyWith(() => new Promise(() => undefined));
  show(<ChatCardActionCard card={list({})} onPress={press} />);
  act(() => customers.setState(known));
  expect(screen.getByRole('button').props.accessibilityLabel).toBe(`采购商，已完成${count}`);
});

it.each([
  ['none', 0, 0, ''],
  ['as many as its record says', 98, 2, '98'],
  ['more while an answer still finds them', 5, 19, '19'],
  ['many', 99, 0, '99+'],
])('counts for the row of a chat with %s', (_what, prospect_company_count, inBook, label) => {
  const chat = {id: 12, name: '阀门', chat_card_id: 31, prospect_company_count};
  const Row = () => <Text testID="count">{useProspectCount(chat)}</Text>;
  show(<Row />);
  const companies = Array.from({length: inBook}, (_, id) => ({id, chat_card_ids: [31]}));
  act(() => customers.getState().setCompanies(companies));
  expect(screen.getByTestId('count')).toHaveTextContent(label);
});

it('goes through the customer book once, however many cards count in it', () => {
  const cards = Array.from({length: 50}, (_, id) => id);
  const drawn = jest.fn();
  show(
    cards.map(id => (
      <Profiler key={id} id={String(id)} onRender={drawn}>
        <ChatCardActionCard card={list({id})} onPress={press} />
      </Profiler>
    )),
  );
  let reads = 0;
  const companies = Array.from({length: 5000}, (_, id) => ({
    id,
    get chat_card_ids() {
      reads += 1;
      return id < 3 ? [7, 7] : [];
    },
  }));
  drawn.mockClear();
  act(() => customers.getState().setCompanies(companies as unknown as ProspectCompany[]));
  // The store itself reads each once.
  expect(reads).toBeLessThanOrEqual(10_000);
  expect(drawn.mock.calls.map(([id]) => id)).toEqual(['7']);
  expect(screen.getByText('已找到 3 个客户')).toBeTruthy();
});
