import {fireEvent, render, screen} from '@testing-library/react-native';
import {Image as AnyImage, type ImageRef} from 'expo-image';
import {Image} from 'react-native';
import {measurePicture, Picture} from './Picture';

const uri = 'https://files.example/chart';

it('measures a drawing that the toolkit cannot read', async () => {
  jest
    .spyOn(Image, 'getSize')
    .mockImplementation(((_uri, _done, fail) => fail?.('unknown format')) as typeof Image.getSize);
  const drawing = {width: 640, height: 480, release: () => {}};
  jest.spyOn(AnyImage, 'loadAsync').mockResolvedValue(drawing as ImageRef);
  expect(await measurePicture(uri)).toEqual({width: 640, height: 480});
});

it('gives a picture up only when the view that reads drawings has failed too', () => {
  const onError = jest.fn();
  render(<Picture source={{uri}} onError={onError} />);
  fireEvent(screen.UNSAFE_getByType(Image), 'error');
  expect(onError).not.toHaveBeenCalled();
  fireEvent(screen.UNSAFE_getByType(AnyImage), 'error');
  expect(onError).toHaveBeenCalledTimes(1);
});
