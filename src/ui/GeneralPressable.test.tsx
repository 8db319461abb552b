import {render, screen} from '@testing-library/react-native';
import {ColorThemeProvider} from './ColorThemeProvider';
import {GeneralPressable} from './GeneralPressable';

it('tells a screen reader of the phone which row is open', () => {
  render(
    <ColorThemeProvider>
      <GeneralPressable aria-label="open" aria-current />
      <GeneralPressable aria-label="other" aria-current={false} />
    </ColorThemeProvider>,
  );
  expect(screen.getByLabelText('open')).toBeSelected();
  expect(screen.getByLabelText('other')).not.toBeSelected();
});
