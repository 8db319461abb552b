import {openToastHost, setGlobalToastAdapter, showToast, useToast} from './toast';

it('shows on the toast host, or through the adapter while one is set', () => {
  const show = jest.fn();
  const close = openToastHost(show);
  const adapter = {show: jest.fn()};
  const {error} = useToast();

  showToast('已保存');
  expect(show).toHaveBeenLastCalledWith({type: 'info', text1: '已保存', visibilityTime: 3000});
  setGlobalToastAdapter(adapter);
  error('保存失败');
  expect(adapter.show).toHaveBeenCalledWith('保存失败', 'error', 3000);
  setGlobalToastAdapter(null);
  showToast('稍等', 'warning', 500);
  expect(show).toHaveBeenLastCalledWith({type: 'warning', text1: '稍等', visibilityTime: 500});
  expect(show).toHaveBeenCalledTimes(2);
  close();
});

it('keeps a toast that finds no place until there is one', () => {
  const show = jest.fn();
  showToast('没有网络');
  showToast('仍没有网络');
  const closers = [openToastHost(show), openToastHost(show)];
  expect(show.mock.calls).toEqual([[{type: 'info', text1: '仍没有网络', visibilityTime: 3000}]]);
  closers.forEach(close => close());
});
