import MessageCirclePlus from 'lucide-react-native/icons/message-circle-plus';
import PanelLeft from 'lucide-react-native/icons/panel-left';
import {StyleSheet, View} from 'react-native';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {isReadingOthers} from '@/state/workspace/roles';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {PanelButton} from './PanelButton';

interface FloatingPillProps {
  isInChats: boolean;
  onShowPanel: () => void;
  onNewChat?: () => void;
}

/** What is left of the list panel while it is hidden. */
export function FloatingPill({isInChats, onShowPanel, onNewChat}: FloatingPillProps) {
  const {Colors} = useThemeContext();
  const isReadOnly = useNavigationContext(isReadingOthers);
  return (
    <View style={[styles.pill, {backgroundColor: Colors.BG_2, borderColor: Colors.BORDER_1}]}>
      <PanelButton icon={PanelLeft} label="展开列表" onPress={onShowPanel} />
      {isInChats && !isReadOnly && (
        <PanelButton icon={MessageCirclePlus} label="新对话" onPress={onNewChat} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    position: 'absolute',
    top: 4,
    left: 74,
    flexDirection: 'row',
    padding: 2,
    borderWidth: 1,
    borderRadius: 19,
  },
});
