import Toast from 'react-native-toast-message';
import {openToastHost, setGlobalToastAdapter, useToast} from './toast';

it('shows on the toast host, or through the adapter while one is set', () => {
  const show = jest.spyOn(Toast, 'show').mockImplementation(() => undefined);
  const adapter = {show: jest.fn()};
  const {showToast, error} = useToast();

  showToast('已保存');
  expect(show).toHaveBeenLastCalledWith({type: 'info', text1: '已保存', visibilityTime: 3000});
  setGlobalToastAdapter(adapter);
  error('保存失败');
  expect(adapter.show).toHaveBeenCalledWith('保存失败', 'error', 3000);
  setGlobalToastAdapter(null);
  showToast('稍等', 'warning', 500);
  expect(show).toHaveBeenLastCalledWith({type: 'warning', text1: '稍等', visibilityTime: 500});
  expect(show).toHaveBeenCalledTimes(2);
});

it('shows a toast again that came before there was a place for it', () => {
  const show = jest.spyOn(Toast, 'show').mockImplementation(() => undefined);
  useToast().showToast('没有网络');
  show.mockClear();
  openToastHost();
  openToastHost();
  expect(show.mock.calls).toEqual([[{type: 'info', text1: '没有网络', visibilityTime: 3000}]]);
});
