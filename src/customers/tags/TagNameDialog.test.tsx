import {fireEvent, render, screen} from '@testing-library/react-native';
import {ColorThemeProvider} from '@/ui/ColorThemeProvider';
import {TagNameDialog} from './TagNameDialog';

const dialog = (visible: boolean) => (
  <ColorThemeProvider>
    <TagNameDialog
      visible={visible}
      tagId={7}
      initialName="重点"
      title="编辑标签"
      confirmText="保存"
      isBusy={false}
      onClose={jest.fn()}
      onConfirm={jest.fn()}
    />
  </ColorThemeProvider>
);
const field = () => screen.getByLabelText('标签名称');

it('keeps a name over a reload, until its dialog is closed', () => {
  render(dialog(true));
  fireEvent.changeText(field(), '重要');
  screen.unmount();

  render(dialog(false));
  screen.rerender(dialog(true));
  expect(field()).toHaveDisplayValue('重要');
  screen.rerender(dialog(false));
  screen.rerender(dialog(true));
  expect(field()).toHaveDisplayValue('重点');
});
