import ArrowUpToLine from 'lucide-react-native/icons/arrow-up-to-line';
import {useShellUpdate} from '@/core/desktopUpdate/DesktopUpdateProvider';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {RailEntry} from './RailEntry';

export function UpdateEntry() {
  const {Colors} = useThemeContext();
  const hasNewVersion = useNavigationContext(workspace => workspace.hasNewVersion);
  const update = useShellUpdate();
  if (!update || !hasNewVersion) return null;
  return (
    <RailEntry label="版本更新" hasDot disabled={update.isUpdateBusy} onPress={update.startUpdate}>
      <ArrowUpToLine size={24} strokeWidth={1.5} color={Colors.TEXT_1} />
    </RailEntry>
  );
}
