import type {ShellWebView} from '@/device/desktopShell';
import {muteConsole} from '@/testing/muteConsole';
import {sessionDetail, TestInbox} from '@/testing/testInbox';
import {createHost} from '../host/createHost';
import {ONETALK_SITES} from '../sites';

const [A, B] = [{ali_inquirer_id: 'A'}, {ali_inquirer_id: 'B'}];
const pass = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const never = () => new Promise(() => undefined);

/** Leaves the turn to others, and never answers. */
function goOnForEver() {
  page.tellProgress();
  return never();
}

/** How a call stands: undefined while it runs, else its result or its failure. */
function watch(call: Promise<unknown>) {
  const outcome: {result?: unknown; failure?: string} = {};
  call.then(
    result => (outcome.result = result),
    ({code, message}) => (outcome.failure = code === undefined ? message : `${code}: ${message}`),
  );
  return outcome;
}

let page: TestInbox;
beforeEach(() => {
  jest.useFakeTimers();
  muteConsole();
  page = new TestInbox();
});
afterEach(() => jest.useRealTimers());

/** The page is loaded anew, and has its list again. */
function reload() {
  page.open = undefined;
  page.post({type: 'DOCUMENT'});
  page.showList();
}

describe('a page that is loaded anew', () => {
  it('is asked again for what it was to read, at once, and is waited for however late its list comes', async () => {
    page.methods.loadSessionList = jest.fn().mockImplementationOnce(never).mockReturnValue(page.rows);
    const outcome = watch(page.host.loadSessionList());
    await pass(1000);
    page.post({type: 'DOCUMENT'});
    await pass(20_000);
    expect([outcome, page.asked]).toEqual([{}, ['loadSessionList']]);
    page.showList();
    await pass();
    expect(outcome.result).toHaveLength(2);
  });

  it.each([
    ['had not come to send it', false, {result: undefined}, ['A: price']],
    ['may have sent it', true, {failure: expect.stringMatching(/^NOT_CERTAIN/)}, []],
  ])('sends a reply again where it %s', async (_case, isSending, outcome, sent) => {
    const onSending = jest.fn();
    page.methods.sendMessage = jest
      .fn(page.methods.sendMessage)
      .mockImplementationOnce(isSending ? goOnForEver : never);
    const isThere = () => page.sent.length > 0;
    const reply = watch(page.host.sendMessage({message: 'price', ...A, watch: {onSending, isThere}}));
    await pass(100);
    reload();
    await pass();
    expect([reply, page.sent]).toEqual([outcome, sent]);
    expect(onSending.mock.calls).toEqual([[['m1']]]);
  });

  it('says at once that nobody is signed in', async () => {
    const outcome = watch(page.host.loadSessionList());
    page.post({type: 'DOCUMENT'});
    page.post({type: 'LOGIN_STATUS', isLoggedIn: false});
    await pass();
    expect(outcome.failure).toMatch(/^SIGNED_OUT/);
  });
});

it('a slow opening leaves the page to others, and ends with the next one', async () => {
  page.methods.loadSessionDetail = ({ali_inquirer_id}) =>
    ali_inquirer_id === 'A' ? goOnForEver() : sessionDetail('B');
  const slow = watch(page.host.loadSessionDetail(A));
  expect(await page.host.loadSessionList()).toHaveLength(2);
  expect(await page.host.loadSessionDetail(B)).toMatchObject({cid: 'B'});
  expect(slow).toEqual({});
});

it('a buyer whom the page has yet to list is waited for beside other calls', async () => {
  let grow!: () => void;
  const click = page.methods.loadSessionDetail!;
  page.methods.untilListGrows = () => {
    page.tellProgress();
    return new Promise<void>(resolve => (grow = resolve));
  };
  page.methods.loadSessionDetail = params =>
    params.ali_inquirer_id === 'B' ? Promise.reject({code: 'LIST_GOES_ON', message: ''}) : click(params);
  const late = watch(page.host.sendMessage({message: 'late', ...B}));
  await pass(40_000);
  await page.host.sendMessage({message: 'at once', ...A});
  page.methods.loadSessionDetail = click;
  grow();
  await pass();
  expect([late, page.sent]).toEqual([{result: undefined}, ['A: at once', 'B: late']]);
});

describe('one call', () => {
  it.each([
    ['the page’s error record', {code: 400, message: '发送失败'}, '400: 发送失败'],
    ['a refusal without a record', undefined, 'UNKNOWN: Unknown error'],
    [
      'a record that only reads like a missing view',
      {code: 1, message: 'WEBVIEW_NOT_READY'},
      '1: WEBVIEW_NOT_READY',
    ],
  ])('fails with %s, and is not repeated', async (_case, error, failure) => {
    page.methods.loadSessionList = () => Promise.reject(error);
    const outcome = watch(page.host.loadSessionList());
    await pass(5000);
    expect([outcome, page.asked]).toEqual([{failure}, ['loadSessionList']]);
  });

  it('carries any text into the page as it is', async () => {
    const message = '"\');\\\n</script>\u2028你好';
    await page.host.sendMessage({message, ...A});
    expect(page.calls.at(-1)?.params).toEqual({message});
  });

  it('that finds no web view waits for the page in the next one, for a minute at most', async () => {
    page.host.webviewRef.current = null;
    const outcome = watch(page.host.loadSessionList());
    await pass(59_999);
    expect(outcome).toEqual({});
    await pass(1);
    expect(outcome).toEqual({failure: 'TIMEOUT: The list did not come'});

    const later = watch(page.host.loadSessionList());
    page.host.webviewRef.current = page.view;
    reload();
    await pass();
    expect(later.result).toHaveLength(2);
  });

  it('has its whole time from its own delivery on', async () => {
    page.methods.loadSessionList = never;
    const [first, second] = [watch(page.host.loadSessionList()), watch(page.host.loadSessionList())];
    await pass(29_999);
    expect([first, second]).toEqual([{failure: 'TIMEOUT: Call loadSessionList timed out'}, {}]);
    await pass(1);
    expect(second).toEqual(first);
  });
});

describe('a reply', () => {
  it('opens its conversation only where another is open', async () => {
    await page.host.sendMessage({message: 'one', ...A});
    page.calls.length = 0;
    await page.host.sendMessage({message: 'two', ...A});
    expect(page.asked).toEqual(['readOpenSession', 'sendMessage']);
    await page.host.uploadImageFromComputer({imageFile: 'data:,x', ...B});
    expect(page.sent).toEqual(['A: one', 'A: two', 'B: data:,x']);
  });

  it('lets nothing come between its opening and its sending', async () => {
    const release = page.hold('sendMessage');
    void page.host.sendMessage({message: 'price', ...A});
    void page.host.loadSessionDetail(B);
    await pass(1000);
    release();
    await pass();
    expect([page.sent, page.open]).toEqual([['A: price'], 'B']);
  });

  it('that the page is slow to show soon leaves it to another buyer’s', async () => {
    const isThere = () => false;
    const slow = watch(page.host.sendMessage({message: 'one', ...A, watch: {onSending: jest.fn(), isThere}}));
    watch(page.host.sendMessage({message: 'two', ...B}));
    await pass(2000);
    expect(page.sent).toEqual(['A: one']);
    await pass(2000);
    expect([page.sent, slow]).toEqual([['A: one', 'B: two'], {}]);
    await pass(12_000);
    expect(slow.failure).toMatch(/^NOT_CERTAIN/);
  });

  it.each([
    ['finds no row', () => null],
    ['answers for somebody else', () => sessionDetail('A')],
    ['fails', () => Promise.reject({code: 'UNKNOWN', message: 'DOM_NOT_READY'})],
  ])('is not typed when the opening %s, though the page marks the row', async (_case, answer) => {
    page.methods.loadSessionDetail = () => {
      page.open = 'B';
      return answer();
    };
    await expect(page.host.sendMessage({message: 'one', ...B})).rejects.toThrow();
    expect(page.sent).toEqual([]);
  });
});

describe('the history', () => {
  it('is pulled beside other calls, one pull at a time, for two minutes of silence at most', async () => {
    page.methods.scrollLoadHistoryToTop = goOnForEver;
    const first = watch(page.host.scrollLoadHistoryToTop(A));
    watch(page.host.scrollLoadHistoryToTop(B));
    await pass();
    await page.host.sendMessage({message: 'hi', ...B});
    await pass(119_999);
    const pulls = () => page.asked.filter(method => method === 'scrollLoadHistoryToTop').length;
    expect([page.sent, first, pulls()]).toEqual([['B: hi'], {}, 1]);
    await pass(1);
    expect([first.failure, pulls()]).toEqual([expect.stringMatching(/^TIMEOUT/), 2]);
  });

  it('of another buyer counts as none', async () => {
    page.methods.scrollLoadHistoryToTop = () => sessionDetail('B', {hasReachedTop: true});
    expect(await page.host.scrollLoadHistoryToTop(A)).toBeNull();
  });
});

describe('in the desktop shell', () => {
  const LIST = {type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions: []}};
  const hostOf = (view: Partial<ShellWebView>) => {
    const host = createHost({platform: 'desktop', webviewRef: {current: view as ShellWebView}});
    host.onMessage(JSON.stringify(LIST), ONETALK_SITES.inbox);
    return host;
  };
  const refuse = () => {
    throw new Error('gone');
  };

  it('a call that finds the view crashed, then closed, goes out with the next page', async () => {
    const send = jest.fn().mockImplementationOnce(refuse);
    const isCrashed = jest.fn(() => false).mockReturnValueOnce(true);
    const host = hostOf({send, isCrashed});
    watch(host.loadSessionList());
    for (const _page of [1, 2]) {
      await pass();
      host.onMessage(JSON.stringify(LIST), ONETALK_SITES.inbox);
    }
    await pass();
    expect(send.mock.calls[1]).toEqual(['from-host', expect.stringContaining('"method":"loadSessionList"')]);
  });
});
