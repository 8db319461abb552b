import {fireEvent, screen, waitFor} from '@testing-library/react-native';
import {File} from 'expo-file-system';
import {startActivityAsync} from 'expo-intent-launcher';
import * as env from '@/core/env';
import {setGlobalToastAdapter} from '@/core/toast';
import {MarkdownComponents} from '@/markdown/MarkdownComponents';
import {jpushService} from '@/onetalk/jpushService';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {TestServer} from '@/testing/testServer';
import {MobileAboutOvraPage} from '../MobileAboutOvraPage';
import {MobileFeatureIntroPage} from '../MobileFeatureIntroPage';
import {offerUpdate, updateProgress} from './selfUpdate';

jest.mock('expo-intent-launcher', () => ({startActivityAsync: jest.fn()}));
jest.mock('expo-file-system', () => ({
  Paths: {cache: {uri: 'file:///cache'}},
  File: class {
    static downloadFileAsync = jest.fn();
    contentUri = 'content://app/installer';
  },
}));

const MB = 1024 * 1024;
const download = jest.mocked(File.downloadFileAsync);
const toasts: string[] = [];

beforeEach(() => {
  muteConsole();
  toasts.length = 0;
  setGlobalToastAdapter({show: text => toasts.push(text)});
});

afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

describe('the self-update', () => {
  const notices = new Map<string, string>();

  function serveAt(address: string) {
    const settings: Record<string, string> = {
      ANDROID_APP_DOWNLOAD_URL: address,
      MOBILE_APP_VERSION: '1.5.24',
    };
    jest.spyOn(env, 'getEnvVar').mockImplementation(name => settings[name] ?? '');
  }

  beforeEach(() => {
    jest.useFakeTimers();
    download.mockReset();
    notices.clear();
    jest
      .spyOn(jpushService, 'addLocalNotification')
      .mockImplementation(
        ({messageID, title, content}) => void notices.set(messageID, `${title} ${content}`),
      );
    jest.spyOn(jpushService, 'removeLocalNotification').mockImplementation(id => void notices.delete(id));
  });

  it.each([
    [undefined, 'https://a.example/a.apk', '暂无版本信息'],
    ['1.5.24', '', '当前已是最新版本'],
    ['1.5.24.0', '', '未配置安卓下载地址'],
    ['1.5.25', 'http://a.example/a.apk', '下载失败: 下载地址不安全'],
    ['1.5.25', 'http://localhost.example/a.apk', '下载失败: 下载地址不安全'],
  ])('fetches nothing for the version %s at %j', (version, address, text) => {
    serveAt(address);
    offerUpdate(version);
    expect(toasts.at(-1)).toBe(text);
    expect(download).not.toHaveBeenCalled();
  });

  it('follows one download in one notice, and hands the installer a content address', async () => {
    serveAt('https://a.example/a.apk');
    const end = Promise.withResolvers<File>();
    download.mockReturnValue(end.promise);
    // It answers only when the user comes back.
    jest.mocked(startActivityAsync).mockReturnValue(new Promise(() => {}));
    offerUpdate('1.5.25');
    const report = (megabytes: number) =>
      download.mock.lastCall?.[2]?.onProgress?.({bytesWritten: megabytes * MB, totalBytes: 33.35 * MB});

    jest.advanceTimersByTime(500);
    report(12.34);
    report(13);
    offerUpdate('1.5.25');
    expect(toasts).toEqual(['已开始下载', '已开始下载', '正在下载中 37%']);
    expect([...notices.values()]).toEqual(['正在下载更新 下载进度: 37% (12.34MB/33.35MB)']);

    end.resolve({uri: 'file:///cache/Velmora-latest.apk'} as File);
    await jest.advanceTimersByTimeAsync(500);
    report(33.35);
    expect(updateProgress.getState().percent).toBeUndefined();
    expect([...notices.values()]).toEqual(['下载完成 正在准备安装...']);
    expect(jest.mocked(startActivityAsync).mock.lastCall?.[1]?.data).toBe('content://app/installer');
    await jest.advanceTimersByTimeAsync(2000);
    expect(notices.size).toBe(0);
  });

  it('tells of a failure without words, and tries again at the next press', async () => {
    serveAt('https://a.example/a.apk');
    download.mockRejectedValue({});
    offerUpdate('1.5.25');
    await jest.advanceTimersByTimeAsync(2999);
    expect([toasts.at(-1), ...notices.values()]).toEqual(['下载失败: 未知错误', '下载失败 未知错误']);
    offerUpdate('1.5.25');
    expect(download).toHaveBeenCalledTimes(2);
  });
});

it('draws the notes of no release until its card is opened, also one without an id', async () => {
  const items = Array.from({length: 200}, (_, at) => ({version: `1.0.${at}`, changelog: `第 ${at} 版`}));
  new TestServer().replyWith({id: 1, user_id: 'u1', data: {items}});
  await renderSignedIn(<MobileFeatureIntroPage />);
  const notes = () => screen.UNSAFE_queryAllByType(MarkdownComponents.type).map(({props}) => props.content);
  expect(notes()).toEqual([]);
  fireEvent.press(screen.getByText('版本 1.0.2'));
  expect(notes()).toEqual(['第 2 版']);
});

it('says that the releases could not be read, and not that there are none', async () => {
  new TestServer().replyWith({id: 1, user_id: 'u1'});
  await renderSignedIn(<MobileAboutOvraPage />);
  fireEvent.press(screen.getByText('版本更新'));
  await waitFor(() => expect(toasts).toEqual(['版本信息加载失败，请稍后重试']));
});
