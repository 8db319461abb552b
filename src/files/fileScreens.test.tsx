import AsyncStorage from '@react-native-async-storage/async-storage';
import {NavigationContext} from '@react-navigation/native';
import {act, fireEvent, render, screen} from '@testing-library/react-native';
import MarkdownIt from 'markdown-it';
import {useLayoutEffect, type ComponentProps, type ReactElement} from 'react';
import {ChatProvider} from '@/state/chat/ChatProvider';
import {muteConsole} from '@/testing/muteConsole';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {AuthProvider} from '@/core/session/AuthProvider';
import {setGlobalToastAdapter} from '@/core/toast';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import type {MobileNavigation} from '@/navigation/navigate';
import {NavigationProvider, useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {NavigationContext as Workspace} from '@/state/workspace/NavigationContext';
import type {FileItem} from '@/state/workspace/types';
import {MobileFileContent} from './MobileFileContent';
import {MobileFileList} from './MobileFileList';

const file = (id: number, more: Partial<FileItem> = {}): FileItem => ({
  id,
  user_id: 'u1',
  chat_id: 1,
  updated_at: '2026-01-05T08:30:00',
  key: `u1/1/${id}.md`,
  url: `https://files.example/storage/v1/object/public/files/u1/1/${id}.md`,
  meta: {file_name: `报告${id}.md`},
  ...more,
});

const navigation = {
  navigate: jest.fn(),
  goBack: jest.fn(),
  canGoBack: () => true,
  reset: jest.fn(),
  addListener: () => () => undefined,
} satisfies MobileNavigation;

/** The screen's place in its navigator. */
const place = {isInFront: true, listeners: new Set<() => void>()};
const navigator = {
  isFocused: () => place.isInFront,
  addListener(_event: string, listener: () => void) {
    place.listeners.add(listener);
    return () => place.listeners.delete(listener);
  },
} as unknown as ComponentProps<typeof NavigationContext.Provider>['value'];
const moveToFront = (isInFront: boolean) =>
  act(async () => {
    place.isInFront = isInFront;
    place.listeners.forEach(listener => listener());
  });

let server: TestServer;
let workspace: Workspace;
let files: FileItem[];
const toasts: string[] = [];

function Peek() {
  const store = useNavigationContext();
  useLayoutEffect(() => {
    workspace = store;
  });
  return null;
}

function reply({path}: SentRequest): Response {
  const [route = '', query] = path.split('?');
  if (route === '/files') {
    const page = Number(new URLSearchParams(query).get('page'));
    return json({data: files.slice((page - 1) * 20, page * 20), total: files.length, pageSize: 20});
  }
  const name = /\/authenticated\/files\/u1\/1\/(\d+)\.md$/.exec(route)?.[1];
  return name ? new Response(`正文${name}\n\n---`) : json({data: []});
}

async function open(page: ReactElement) {
  const Stores = [ColorThemeProvider, AuthProvider, ChatProvider, NavigationProvider];
  const content = (
    <NavigationContext.Provider value={navigator}>
      <Peek />
      {page}
    </NavigationContext.Provider>
  );
  render(Stores.reduceRight((inner, Store) => <Store>{inner}</Store>, content));
  await settle();
}
const settle = () =>
  act(async () => {
    for (let turn = 0; turn < 30; turn += 1) await new Promise(resolve => setImmediate(resolve));
  });
const select = async (selected: FileItem) => {
  act(() => workspace.onFileSelect(selected));
  await settle();
};
const downloads = () => server.requests.filter(({path}) => path.includes('/authenticated/'));

beforeEach(async () => {
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
  place.isInFront = true;
  files = [file(1), file(2)];
  // The lists of the test before.
  await AsyncStorage.clear();
  await signIn('T1');
  server = new TestServer();
  server.replyWith(reply);
});

describe('an open file', () => {
  it('never shows or exports the text of the one before', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    expect(screen.getByText('正文1')).toBeTruthy();

    const late: (() => void)[] = [];
    server.replyWith(
      (request: SentRequest) =>
        new Promise<Response>(resolve => late.push(() => resolve(reply(request) as Response))),
    );
    act(() => workspace.onFileSelect(file(2)));
    expect(screen.queryByText('正文1')).toBeNull();
    expect(screen.getByText('正在加载文件...')).toBeTruthy();
    fireEvent.press(screen.getByLabelText('导出'));
    fireEvent.press(screen.getByText('保存为 PDF'));
    expect(toasts).toEqual(['文件正在加载，请稍候']);

    await settle();
    act(() => workspace.onFileSelect(file(1)));
    await settle();
    // The later question is answered first.
    for (const answer of late.toReversed()) answer();
    await settle();
    expect(screen.getByText('正文1')).toBeTruthy();
  });

  it('offers to export a text only', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(3, {meta: {file_name: 'a.ten', type: 'tendata', tendata_id: 9}}));
    expect([screen.queryByLabelText('选择文字'), screen.queryByLabelText('导出')]).toEqual([null, null]);
    await select(file(1));
    expect(screen.getByLabelText('导出')).toBeTruthy();
  });

  it('is downloaded when it is seen, not before', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await moveToFront(false);
    await select(file(1));
    expect(downloads()).toEqual([]);
    await moveToFront(true);
    await settle();
    expect(downloads()).toHaveLength(1);
    await moveToFront(false);
    await moveToFront(true);
    expect(downloads()).toHaveLength(1);
  });

  it('is read again when it was written anew, and only then', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    await select(file(1, {feedback_type: 'LIKE'}));
    expect(downloads()).toHaveLength(1);
    await select(file(1, {updated_at: '2026-01-05T09:00:00'}));
    expect(downloads()).toHaveLength(2);
  });

  it('can be read again without a network, but not for a later edition', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    await select(file(2));
    server.replyWith(() => Promise.reject(new TypeError('Network request failed')));
    await select(file(1));
    expect(screen.getByText('正文1')).toBeTruthy();
    await select(file(1, {updated_at: '2026-01-05T09:00:00'}));
    expect(screen.queryByText('正文1')).toBeNull();
    expect(screen.getByText('加载失败')).toBeTruthy();
  });

  it('is exported once by a double press', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    fireEvent.press(screen.getByLabelText('导出'));
    fireEvent.press(screen.getByText('保存为 PDF'));
    fireEvent.press(screen.getByText('保存为 PDF'));
    await settle();
    expect(server.requests.filter(({path}) => path === '/files/md-to-pdf')).toHaveLength(1);
  });

  it('is parsed once, whatever is pressed around it', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    const parse = jest.spyOn(MarkdownIt.prototype, 'parse');
    await select(file(1));
    expect(parse).toHaveBeenCalled();
    parse.mockClear();
    server.replyWith({});
    fireEvent.press(screen.getByText('赞'));
    await settle();
    expect(screen.getByRole('button', {name: '赞'}).props).toMatchObject({'aria-pressed': true});
    fireEvent.press(screen.getByText('踩'));
    fireEvent.press(screen.getByText('虚假信息'));
    fireEvent.press(screen.getByLabelText('导出'));
    await settle();
    expect(parse).not.toHaveBeenCalled();
  });

  it.each([
    ['that was deleted', file(3), '该文件已被删除，或您已无权查看'],
    ['of another kind', file(1, {meta: {file_name: '报价'}}), '暂不支持 报价 后缀的文件'],
    ['without content', file(1, {url: ''}), '文件内容为空'],
    [
      'of trade data that is gone',
      file(1, {meta: {file_name: 'a.ten', type: 'tendata', tendata_id: 9}}),
      '暂无数据',
    ],
  ])('%s says so, and has a way back', async (_case, shown, notice) => {
    server.replyWith((request: SentRequest) =>
      request.path.includes('/3.md') || request.path.startsWith('/tendata') ? json({}, 404) : reply(request),
    );
    await open(<MobileFileContent navigation={navigation} />);
    await select(shown);
    expect(screen.getByText(notice)).toBeTruthy();
    fireEvent.press(screen.getByLabelText('返回'));
    expect(navigation.goBack).toHaveBeenCalled();
    expect(workspace.mobileNavState.currentView).toBe('list');
  });

  it('is not to be tried again once it was deleted', async () => {
    server.replyWith((request: SentRequest) =>
      request.path.includes('/3.md') ? json({}, 404) : reply(request),
    );
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(3));
    expect(screen.queryByText('赞')).toBeNull();
    fireEvent.press(screen.getByLabelText('选择文字'));
    expect(toasts).toEqual(['该文件已被删除，或您已无权查看']);
  });

  it('is not rated with what was begun for the one before', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    fireEvent.press(screen.getByText('踩'));
    fireEvent.press(screen.getByText('其他'));
    await select(file(2));
    expect(screen.queryByText('提交')).toBeNull();
  });

  it('tells why a rating was refused and keeps what was written', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    server.replyWith({error: '今天已评价过'}, 400);
    fireEvent.press(screen.getByText('赞'));
    await settle();
    expect(toasts.splice(0)).toEqual(['今天已评价过']);
    expect(screen.queryByLabelText('文件支持')).toBeNull();
    fireEvent.press(screen.getByText('踩'));
    fireEvent.press(screen.getByText('其他'));
    fireEvent.changeText(screen.getByPlaceholderText(/^我们想知道/), '太短');
    fireEvent.press(screen.getByText('提交'));
    await settle();
    expect(server.last?.body).toEqual({file_id: 1, type: 'DISLIKE', tag: 'OTHER', description: '太短'});
    expect(toasts).toEqual(['今天已评价过']);
    expect(screen.getByDisplayValue('太短')).toBeTruthy();
  });

  it('leaves a reason alone that is being written when an earlier one is accepted', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(file(1));
    let accept = () => {};
    server.replyWith(() => new Promise(resolve => (accept = () => resolve(json({})))));
    const write = (text: string) => fireEvent.changeText(screen.getByPlaceholderText(/^我们想知道/), text);
    fireEvent.press(screen.getByText('踩'));
    fireEvent.press(screen.getByText('其他'));
    write('太短');
    fireEvent.press(screen.getByText('提交'));
    await settle();
    fireEvent.press(screen.getByLabelText('关闭'));
    fireEvent.press(screen.getByText('踩'));
    write('太短，也太旧');
    accept();
    await settle();
    expect(screen.getByDisplayValue('太短，也太旧')).toBeTruthy();
  });
});

const rows = () => screen.queryAllByText(/^报告\d+\.md$/).length;

describe('the list', () => {
  it('draws as much for 10,000 files as for 100', async () => {
    const drawn: number[] = [];
    for (const count of [100, 10_000]) {
      await open(<MobileFileList navigation={navigation} />);
      act(() => workspace.setFiles(Array.from({length: count}, (_, id) => file(id + 1))));
      drawn.push(rows());
      screen.unmount();
    }
    expect(drawn[0]).toBeGreaterThan(5);
    expect(drawn[1]).toBe(drawn[0]);
  });

  it('waits for the first files only', async () => {
    let answer: (() => void) | undefined;
    server.replyWith((request: SentRequest) =>
      request.path.startsWith('/files')
        ? new Promise<Response>(resolve => (answer = () => resolve(reply(request) as Response)))
        : reply(request),
    );
    files = Array.from({length: 1000}, (_, id) => file(id + 1));
    await open(<MobileFileList navigation={navigation} />);
    expect(screen.getByText('加载中...')).toBeTruthy();
    answer?.();
    await settle();
    expect(screen.queryByText('加载中...')).toBeNull();
    expect(rows()).toBeGreaterThan(5);
  });

  it('says why it is empty when it could not be read', async () => {
    server.replyWith((request: SentRequest) =>
      request.path.startsWith('/files') ? json({}, 500) : reply(request),
    );
    await open(<MobileFileList navigation={navigation} />);
    expect(screen.getByText('加载失败')).toBeTruthy();
    server.replyWith(reply);
    files = [];
    await act(async () => void (await workspace.refreshFiles()));
    expect(screen.getByText('暂无文件')).toBeTruthy();
    expect(screen.queryByText('加载失败')).toBeNull();
  });

  it('keeps a rating and a deletion that come while it is being read', async () => {
    const late: (() => void)[] = [];
    await open(<MobileFileList navigation={navigation} />);
    server.replyWith((request: SentRequest) => {
      const answer = reply(request);
      return request.path.startsWith('/files?')
        ? new Promise<Response>(resolve => late.push(() => resolve(answer)))
        : answer;
    });
    act(() => void workspace.refreshFiles());
    await settle();
    act(() => workspace.setFiles(held => held.map(one => ({...one, feedback_type: 'LIKE'}))));
    files = [file(2, {feedback_type: 'LIKE'})];
    await act(() => workspace.deleteFile(1));
    late.shift()?.();
    await settle();
    expect(workspace.files).toEqual(files);
    late.shift()?.();
    await settle();
    expect(workspace.files).toEqual(files);
    expect(late).toEqual([]);
  });

  it('opens the file that is pressed', async () => {
    await open(<MobileFileList navigation={navigation} />);
    fireEvent.press(screen.getByText('报告2.md'));
    expect(workspace.selectedFile?.id).toBe(2);
    expect(navigation.navigate).toHaveBeenCalledWith('FileDetail');
  });

  it('closes an open file that has been deleted elsewhere', async () => {
    await open(<MobileFileContent navigation={navigation} />);
    await select(files[0]!);
    files = files.slice(1);
    await act(async () => void (await workspace.refreshFiles()));
    expect(screen.getByText('请选择一个文件进行查看')).toBeTruthy();
    expect([toasts, screen.queryByText('赞')]).toEqual([['该文件已被删除'], null]);
  });
});
