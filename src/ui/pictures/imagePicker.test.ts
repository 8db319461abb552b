import {File} from 'expo-file-system';
import * as Picker from 'expo-image-picker';
import {Alert} from 'react-native';
import {captureImage, pickImage} from './imagePicker';

jest.mock('expo-image-picker');
const picker = jest.mocked(Picker);
const alert = jest.spyOn(Alert, 'alert').mockImplementation(() => {});

const permission = (status: string, canAskAgain = true) =>
  ({status, canAskAgain}) as Picker.PermissionResponse;
const photo = {uri: 'file:///a.jpg', width: 1, height: 1, type: 'image', mimeType: 'image/png'} as const;

beforeEach(() => {
  jest.resetAllMocks();
  jest.spyOn(console, 'log').mockImplementation(() => {});
  picker.getMediaLibraryPermissionsAsync.mockResolvedValue(permission('granted'));
  picker.getCameraPermissionsAsync.mockResolvedValue(permission('granted'));
  picker.launchImageLibraryAsync.mockResolvedValue({canceled: false, assets: [photo]});
  picker.launchCameraAsync.mockResolvedValue({canceled: false, assets: [photo, photo]});
});

it.each([
  [undefined, {allowsEditing: true, allowsMultipleSelection: false, selectionLimit: 1}],
  [{maxImages: 5}, {allowsEditing: true, allowsMultipleSelection: false, selectionLimit: 1}],
  [{multiple: true}, {allowsEditing: false, allowsMultipleSelection: true, selectionLimit: 3}],
  [
    {multiple: true, maxImages: 0},
    {allowsEditing: false, selectionLimit: 3},
  ],
  [
    {multiple: true, maxImages: 1},
    {allowsEditing: false, selectionLimit: 1},
  ],
])('picks with %j', async (options, settings) => {
  expect(await pickImage(options)).toEqual({
    canceled: false,
    assets: [{uri: 'file:///a.jpg', fileName: null, type: 'image/png', fileSize: null}],
  });
  expect(picker.launchImageLibraryAsync).toHaveBeenCalledWith(expect.objectContaining(settings));
});

it.each([
  ['a photo that the phone took', 'photo.jpeg', 'image/heic', [0xff, 0xd8, 0xff], 'image/jpeg'],
  ['a picture whose copy keeps the old ending', 'saved.webp', 'image/webp', [0xff, 0xd8, 0xff], 'image/jpeg'],
  ['a picture that stays what it was', 'drawn.png', 'image/png', [0x89, 0x50, 0x4e, 0x47], 'image/png'],
])('tells the size and the type of the copy, not of the original: %s', async (_, name, was, bytes, type) => {
  const uri = `file:///mock/cache/${name}`;
  await new File(uri).write(Uint8Array.from(bytes));
  const original = {...photo, uri, fileName: 'IMG_1', mimeType: was, fileSize: 9_000_000};
  picker.launchImageLibraryAsync.mockResolvedValue({canceled: false, assets: [original]});
  const copy = {uri, fileName: 'IMG_1', type, fileSize: bytes.length};
  expect(await pickImage()).toEqual({canceled: false, assets: [copy]});
});

it('takes one square photo', async () => {
  expect(await captureImage()).toMatchObject({canceled: false, assets: [{uri: 'file:///a.jpg'}]});
  expect(picker.launchCameraAsync).toHaveBeenCalledWith(expect.not.objectContaining({allowsEditing: true}));
});

it('counts an empty choice as cancelled', async () => {
  picker.launchImageLibraryAsync.mockResolvedValue({canceled: true, assets: null});
  picker.launchCameraAsync.mockResolvedValue({
    canceled: false,
    assets: [],
  } as unknown as Picker.ImagePickerResult);
  expect(await pickImage()).toEqual({canceled: true});
  expect(await captureImage()).toEqual({canceled: true});
});

it('asks again for a camera that was allowed only the last time', async () => {
  picker.getCameraPermissionsAsync.mockResolvedValue(permission('denied'));
  picker.requestCameraPermissionsAsync.mockResolvedValue(permission('granted'));
  expect(await captureImage()).toMatchObject({canceled: false});
  expect(alert).not.toHaveBeenCalled();
});

it('leads to the settings when the system is refused or asks no more', async () => {
  picker.getMediaLibraryPermissionsAsync.mockResolvedValue(permission('undetermined'));
  picker.requestMediaLibraryPermissionsAsync.mockResolvedValue(permission('denied'));
  expect(await pickImage()).toEqual({canceled: true});
  expect(alert.mock.calls[0]?.[0]).toBe('需要相册权限');

  picker.getMediaLibraryPermissionsAsync.mockResolvedValue(permission('denied', false));
  expect(await pickImage()).toEqual({canceled: true});
  expect(picker.requestMediaLibraryPermissionsAsync).toHaveBeenCalledTimes(1);
  expect(alert).toHaveBeenCalledTimes(2);
  expect(picker.launchImageLibraryAsync).not.toHaveBeenCalled();
});
