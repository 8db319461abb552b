import {act, fireEvent, render, screen, waitFor} from '@testing-library/react-native';
import {Image} from 'react-native';
import {muteConsole} from '@/testing/muteConsole';
import {renderSignedIn} from '@/testing/renderSignedIn';
import {json, signIn, TestServer, type SentRequest} from '@/testing/testServer';
import {settle} from '@/testing/testWorkspace';
import {endFormDrafts} from '@/core/drafts/useFormDraft';
import {AuthProvider} from '@/core/session/AuthProvider';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {setGlobalToastAdapter} from '@/core/toast';
import type {PickedImage} from '@/device/media/pickImage';
import {pickImage} from '@/ui/pictures/imagePicker';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {NavigationProvider} from '@/state/workspace/NavigationProvider';
import {avatarProblem} from './avatarFile';
import {MobileProfileFormPage} from './MobileProfileFormPage';
import {ProfileSettingsModal} from './ProfileSettingsModal';

jest.mock('@/ui/pictures/imagePicker', () => ({pickImage: jest.fn()}));

const image: PickedImage = {uri: 'blob:1', fileName: 'me.png', type: 'image/png', fileSize: 3};
const field = () => screen.getByPlaceholderText('请输入昵称');
const save = () => screen.getByRole('button', {name: '保存'});
const MB5 = 5 * 1024 * 1024;

it.each([
  ['a PNG of 5 MB', {fileSize: MB5}, undefined],
  ['a byte more', {fileSize: MB5 + 1}, '图片大小不能超过 5MB'],
  ['a bare kind with a known ending', {type: 'image', fileName: null, uri: 'file:///a/B.PNG'}, undefined],
  ['a HEIC picture', {type: 'image', fileName: 'a.heic'}, '请选择图片文件（JPG、PNG、GIF、WebP）'],
])('judges %s', (_case, changes, problem) => expect(avatarProblem({...image, ...changes})).toBe(problem));

describe('the profile page', () => {
  const toast = jest.fn();
  let server: TestServer;
  let user: Record<string, unknown>;
  let refuse: ((request: SentRequest) => Response | Promise<Response> | undefined) | undefined;
  let isDrawable: boolean;
  const changes = () => server.requests.filter(({method}) => method !== 'GET');

  beforeEach(async () => {
    endFormDrafts();
    muteConsole();
    isDrawable = true;
    jest
      .spyOn(Image, 'getSize')
      .mockImplementation(((_uri, done, fail) =>
        isDrawable ? done(9, 9) : fail?.('no picture')) as typeof Image.getSize);
    toast.mockClear();
    setGlobalToastAdapter({show: toast});
    user = {id: 1, user_id: 'u1', nickname: '林晓', avatar: ''};
    refuse = undefined;
    server = new TestServer();
    server.replyWith((request: SentRequest) => {
      const refusal = refuse?.(request);
      if (refusal) return refusal;
      if (!request.path.startsWith('/user-info/')) return json({});
      if (request.method === 'PATCH') user = {...user, ...(request.body as object)};
      return json(user);
    });
    await signIn('T1');
    await open();
    await screen.findByDisplayValue('林晓');
  });

  async function open() {
    render(
      <ColorThemeProvider>
        <AuthProvider>
          <NavigationProvider>
            <MobileProfileFormPage />
          </NavigationProvider>
        </AuthProvider>
      </ColorThemeProvider>,
    );
    await act(settle);
  }

  it('saves a new name, and keeps an unsaved one but no empty one when the field is left', async () => {
    expect(save()).toBeDisabled();
    fireEvent(field(), 'focus');
    fireEvent.changeText(field(), '林');
    fireEvent(field(), 'blur');
    expect(field()).toHaveDisplayValue('林');
    fireEvent.changeText(field(), '');
    fireEvent(field(), 'blur');
    expect(field()).toHaveDisplayValue('林晓');

    fireEvent.changeText(field(), '林晓舟');
    fireEvent.press(save());
    fireEvent.press(save());
    await waitFor(() => expect(toast).toHaveBeenCalledWith('保存成功', 'success', 3000));
    expect(changes()).toMatchObject([
      {method: 'PATCH', path: '/user-info/u1', body: {user_id: 'u1', nickname: '林晓舟'}},
    ]);
    await waitFor(() => expect(save()).toBeDisabled());
    expect(field()).toHaveDisplayValue('林晓舟');

    refuse = ({method}) => (method === 'PATCH' ? json({error: '昵称已被占用'}, 400) : undefined);
    fireEvent.changeText(field(), '别人');
    fireEvent.press(save());
    await waitFor(() => expect(toast).toHaveBeenCalledWith('昵称已被占用', 'error', 3000));
    await waitFor(() => expect(save()).toBeEnabled());
    expect(field()).toHaveDisplayValue('别人');
    refuse = ({method}) => (method === 'PATCH' ? json({}, 400) : undefined);
    fireEvent.press(save());
    await waitFor(() => expect(toast).toHaveBeenCalledWith('保存失败，请稍后重试', 'error', 3000));

    screen.unmount();
    await act(settle);
    await open();
    expect(field()).toHaveDisplayValue('林晓舟');
  });

  it('keeps an unsaved name for whose session has ended', async () => {
    fireEvent.changeText(field(), '林晓舟');
    await getGlobalAuthTokenStorage().clearAuthData();
    screen.unmount();
    await act(settle);
    await signIn('T2');
    await open();
    expect(field()).toHaveDisplayValue('林晓舟');
  });

  it('saves with the keyboard’s own key too', async () => {
    fireEvent.changeText(field(), '林晓舟');
    fireEvent(field(), 'submitEditing');
    await waitFor(() => expect(toast).toHaveBeenCalledWith('保存成功', 'success', 3000));
    expect(changes()).toMatchObject([{body: {nickname: '林晓舟'}}]);
  });

  it('points the user to the stored picture', async () => {
    jest
      .mocked(pickImage)
      .mockResolvedValue({canceled: false, assets: [{...image, file: new Blob(['png'])}]});
    fireEvent.press(screen.getByRole('button', {name: '更换头像'}));
    await waitFor(() => expect(toast).toHaveBeenCalledWith('头像更新成功', 'success', 3000));
    const [upload, change] = changes();
    const path = /^\/storage\/v1\/object\/avatars\/(users\/u1\/\d+_\w+\.png)\?upsert=true$/.exec(
      upload?.path ?? '',
    );
    expect(upload?.headers['Cache-Control']).toBe('3600');
    expect(change?.body).toEqual({user_id: 'u1', avatar: path?.[1]});
  });

  it('uploads nothing that only calls itself a picture', async () => {
    isDrawable = false;
    jest.mocked(pickImage).mockResolvedValue({canceled: false, assets: [image]});
    fireEvent.press(screen.getByRole('button', {name: '更换头像'}));
    await waitFor(() =>
      expect(toast).toHaveBeenCalledWith('请选择图片文件（JPG、PNG、GIF、WebP）', 'error', 3000),
    );
    expect(changes()).toEqual([]);
  });

  it('changes nobody’s record when the user has left during the upload', async () => {
    const upload = Promise.withResolvers<Response>();
    refuse = ({method}) => (method === 'POST' ? upload.promise : undefined);
    jest
      .mocked(pickImage)
      .mockResolvedValue({canceled: false, assets: [{...image, file: new Blob(['png'])}]});
    fireEvent.press(screen.getByRole('button', {name: '更换头像'}));
    await waitFor(() => expect(changes()).toHaveLength(1));
    fireEvent.press(screen.getByRole('button', {name: '更换头像'}));
    await signIn('T2', undefined, 'u2');
    await act(async () => upload.resolve(json({})));
    await waitFor(() => expect(screen.queryByLabelText('正在更新')).toBeNull());
    expect(changes()).toHaveLength(1);
    expect(toast).not.toHaveBeenCalled();
  });

  it('leaves the user’s record alone when the picture is refused', async () => {
    refuse = ({method}) => (method === 'POST' ? new Response('', {status: 413}) : undefined);
    jest
      .mocked(pickImage)
      .mockResolvedValue({canceled: false, assets: [{...image, file: new Blob(['png'])}]});
    fireEvent.press(screen.getByRole('button', {name: '更换头像'}));
    await waitFor(() => expect(toast).toHaveBeenCalledWith('上传失败，状态码: 413', 'error', 3000));
    expect(changes()).toHaveLength(1);
  });
});

it('leaves the settings open for whoever has gone on in them while his name was stored', async () => {
  muteConsole();
  const server = new TestServer();
  server.replyWith(json({id: 1, user_id: 'u1', nickname: '林晓', avatar: ''}));
  const close = jest.fn();
  await renderSignedIn(<ProfileSettingsModal open onOpenChange={close} />);
  const late = Promise.withResolvers<Response>();
  server.replyWith(() => late.promise);
  fireEvent.changeText(field(), '林');
  fireEvent.press(save());
  fireEvent.changeText(field(), '林晓舟');
  fireEvent.press(screen.getByRole('tab', {name: '账号与安全'}));
  late.resolve(json({id: 1, user_id: 'u1', nickname: '林', avatar: ''}));
  await act(settle);
  expect(close).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole('tab', {name: '个人资料'}));
  expect(field()).toHaveDisplayValue('林晓舟');
  fireEvent.press(screen.getByTestId('modal-backdrop', {includeHiddenElements: true}));
  expect(close).toHaveBeenCalled();
  expect(field()).not.toHaveDisplayValue('林晓舟');
});
