import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {useEffect} from 'react';
import {draftKeys} from '@/core/drafts/keptDrafts';
import {useChatContext} from '@/state/chat/ChatProvider';
import {composerDraftOf} from '@/state/chat/composerDrafts';
import type {ChatContextValue, InterruptPayload} from '@/state/chat/types';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {setGlobalToastAdapter} from '@/core/toast';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {MessageSurroundings} from '@/testing/MessageSurroundings';
import {MessagePrompt} from './prompt/MessagePrompt';

const CHAT = 12;
const PROMPT: InterruptPayload = {
  message: '是否查找邮箱？',
  options: [
    {label: '查找', value: 0},
    {label: '不用', value: 1},
  ],
  allow_text_input: true,
  allow_reject: true,
  allow_remember_today: true,
  approval_id: 't1',
  approval_scope: 'hunter_contacts_batch',
};

let server: TestServer;
let chat: ChatContextValue;
const toasts: string[] = [];

function Peek() {
  const store = useChatContext();
  useEffect(() => {
    chat = store;
  });
  return null;
}

const view = (payload: InterruptPayload) => (
  <ColorThemeProvider>
    <MessageSurroundings>
      <Peek />
      <MessagePrompt messageId={902} chatId={CHAT} position={1} payload={payload} />
    </MessageSurroundings>
  </ColorThemeProvider>
);

const press = (text: string) => fireEvent.press(screen.getByText(text));
const field = () => screen.getByLabelText('输入其他内容');
const sent = () =>
  server.requests
    .filter(({path, method}) => path.startsWith('/chats/12/') && method !== 'GET')
    .map(({method, body}) => ({method, body}));

async function open(payload = PROMPT) {
  const opened = render(view(payload));
  await act(async () => undefined);
  chat.setMessages(CHAT, [{id: 902, type: 'SYSTEM', message: '答', interrupts: [null, payload]}]);
  server.requests = [];
  return opened;
}

beforeEach(async () => {
  for (const level of ['log', 'warn', 'error'] as const) {
    jest.spyOn(console, level).mockImplementation(() => undefined);
  }
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  await signIn('T1');
  server = new TestServer();
});

it('keeps the choice for the day first, and takes no second one meanwhile', async () => {
  await open();
  let keep = (_reply: Response) => {};
  server.replyWith(({method}: SentRequest) =>
    method === 'PUT' ? new Promise<Response>(resolve => (keep = resolve)) : json({}),
  );
  press('记住我的选项，本对话今日不再提醒');
  press('查找');
  await waitFor(() => expect(sent()).toEqual([{method: 'PUT', body: {policy: 'approve'}}]));
  press('不用');
  press('换一批');
  await act(async () => keep(json({data: {}})));

  await waitFor(() => expect(sent()).toHaveLength(2));
  expect(sent()[1]).toMatchObject({
    method: 'POST',
    body: {
      message: '0',
      message_id: 902,
      resume_value: {type: 'selection', value: 0, approval_id: 't1', remember_today: true},
    },
  });
  expect(screen.queryByText('不用')).toBeNull();
  const [message] = chat.getMessagesFromMemory(CHAT);
  expect(message).toMatchObject({thinking: true, interrupts: [null, {resume_value: {value: 0}}]});
});

it.each([
  ['an option that costs points', ['查找'], '0', {type: 'selection', value: 0, remember_today: false}],
  ['an option without points', ['不用'], '1', {type: 'selection', value: 1, remember_today: false}],
  ['a typed text', [], '先查汉堡', {type: 'text_input', value: '先查汉堡', remember_today: false}],
  ['another batch', ['换一批'], 'empty', {type: 'reject', value: null, remember_today: false}],
  [
    'one for the whole day',
    ['今日不再询问', '不用'],
    '1',
    {type: 'selection', value: 1, remember_today: true},
  ],
  [
    'another batch for the whole day',
    ['今日不再询问', '换一批'],
    'empty',
    {type: 'reject', value: null, remember_today: true},
  ],
])('tells the assistant of %s', async (_what, presses, message, answer) => {
  const [paid, free] = PROMPT.options!;
  await open({...PROMPT, options: [{...paid!, credit: 5}, free!], remember_label: '今日不再询问'});
  if (presses.length === 0) {
    fireEvent.changeText(field(), ' 先查汉堡 ');
    press('确认');
  }
  presses.forEach(press);
  const asked = () => server.requests.filter(({method}) => method === 'POST');
  await waitFor(() => expect(asked()).toHaveLength(1));
  expect(asked()[0]).toMatchObject({path: '/chats/12/messages?check=false'});
  expect(asked()[0]!.body).toEqual({
    message,
    user_id: 'u1',
    accessToken: 'T1',
    lastEventId: '',
    conversationId: CHAT,
    files: [],
    resume_value: {...answer, approval_id: 't1', resume_at: expect.stringMatching(/^\d{4}-.*T.*\.\d{3}Z$/)},
    message_id: 902,
    is_tendata_enabled: true,
    is_hunter_enabled: true,
    quotes: [],
  });
});

it('stays open when the choice could not be kept', async () => {
  await open();
  server.replyWith({error: 'x'}, 400);
  press('记住我的选项，本对话今日不再提醒');
  press('换一批');
  await waitFor(() => expect(toasts).toEqual(['保存自动审批偏好失败，请重试']));
  expect(sent()).toEqual([{method: 'PUT', body: {policy: 'reject'}}]);
  expect(screen.getByText('查找')).toBeOnTheScreen();
});

it('keeps what is typed while the answer is drawn again, not for another question', async () => {
  const {rerender} = await open();
  fireEvent.changeText(field(), ' 先查汉堡 ');
  rerender(view(structuredClone(PROMPT)));
  expect(field().props.value).toBe(' 先查汉堡 ');
  rerender(view({...PROMPT, message: '还有别的吗？'}));
  expect(field().props.value).toBe('');

  fireEvent.changeText(field(), '  ');
  press('确认');
  expect(sent()).toEqual([]);
  fireEvent.changeText(field(), ' 先查汉堡 ');
  press('确认');
  expect(await screen.findByText('先查汉堡')).toBeOnTheScreen();
  await waitFor(() => expect(sent()).toMatchObject([{body: {message: '先查汉堡'}}]));
});

it('sends what is typed where "其他" is pressed, and decides nothing for the day', async () => {
  await open({...PROMPT, options: [...PROMPT.options!, {label: '其他', value: 'other'}]});
  fireEvent.changeText(field(), ' 波兰和捷克 ');
  press('记住我的选项，本对话今日不再提醒');
  press('其他');
  expect(await screen.findByText('波兰和捷克')).toBeOnTheScreen();
  await waitFor(() => expect(sent()).toHaveLength(1));
  const resume_value = {type: 'text_input', value: '波兰和捷克', remember_today: false};
  expect(sent()).toMatchObject([{method: 'POST', body: {message: '波兰和捷克', resume_value}}]);
});

it('waits for a text where "其他" alone would say nothing', async () => {
  const options = [
    {label: '其他（请说明）', value: 3},
    {label: '其他两家', value: 2},
  ];
  await open({...PROMPT, message: '查哪几家？', options});
  press('其他（请说明）');
  fireEvent.changeText(field(), '波兰');
  press('其他两家');
  await waitFor(() => expect(sent()).toMatchObject([{method: 'POST', body: {message: '2'}}]));
});

it('leaves what is typed for the composer when another device answers first', async () => {
  const {rerender} = await open();
  fireEvent.changeText(field(), '先查汉堡');
  const resume_at = '2026-01-01T00:00:00Z';
  const resume_value = {
    type: 'selection',
    value: 1,
    approval_id: 't1',
    remember_today: false,
    resume_at,
  } as const;
  rerender(view({...PROMPT, resume_value}));
  expect(screen.queryByText('查找')).toBeNull();
  expect(composerDraftOf(CHAT).text).toBe('先查汉堡');
});

it('drops what was typed when another answer is chosen, unless that is refused', async () => {
  const {rerender} = await open();
  fireEvent.changeText(field(), '先查汉堡');
  press('查找');
  await act(async () => undefined);
  // After a new start it would pass for a text that another device has answered.
  expect(draftKeys(`answer.${CHAT}.902.1.${PROMPT.message}`)).toEqual([]);
  rerender(view({...PROMPT, is_refused: true}));
  expect(field().props.value).toBe('先查汉堡');
});

it.each([
  ['an option by its label', {type: 'selection', value: '1'}, '不用'],
  ['a typed text', {type: 'text_input', value: '先查汉堡'}, '先查汉堡'],
  ['a typed number as it was typed', {type: 'text_input', value: '1'}, '1'],
  ['another batch', {type: 'reject', value: null}, '已选择换一批'],
] as const)('shows %s as the answer, which stands', async (_what, answer, text) => {
  await open({...PROMPT, resume_value: answer as InterruptPayload['resume_value']});
  expect(screen.getByText(text)).toBeOnTheScreen();
  expect(screen.queryByText('确认')).toBeNull();
  const options = screen.queryAllByText('查找');
  options.forEach(option => fireEvent.press(option));
  expect(sent()).toEqual([]);
});
