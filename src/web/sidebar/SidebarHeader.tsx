import PanelLeft from 'lucide-react-native/icons/panel-left';
import {Image, StyleSheet, View} from 'react-native';
import {getLocalImageSource} from '@/core/images';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {AdminFilter} from './AdminFilter';
import {PanelButton} from './PanelButton';
import {RAIL_WIDTH} from './SidebarColumn';

interface SidebarHeaderProps {
  isPanelShown: boolean;
  /** Absent where there is no list: a press would show nothing, and hide that of the chats. */
  onTogglePanel?: () => void;
}

export function SidebarHeader({isPanelShown, onTogglePanel}: SidebarHeaderProps) {
  const isAdmin = useNavigationContext(workspace => workspace.isAdmin);
  return (
    <View style={styles.header}>
      <GeneralPressable
        aria-label="切换列表"
        aria-expanded={isPanelShown}
        disabled={!onTogglePanel}
        disabledOpecity={1}
        onPress={onTogglePanel}
        style={styles.logo}
      >
        <Image source={getLocalImageSource('tessaly/tessaly_220_2x.png')} style={styles.picture} />
      </GeneralPressable>
      {isPanelShown && (
        <View style={styles.rest}>
          <Image
            aria-label="Tessaly"
            source={getLocalImageSource('navigation/title.png')}
            style={styles.title}
          />
          {isAdmin && <AdminFilter />}
          <View style={styles.gap} />
          <PanelButton icon={PanelLeft} label="收起列表" onPress={onTogglePanel} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {flexDirection: 'row', alignItems: 'center', height: 56},
  logo: {marginHorizontal: (RAIL_WIDTH - 44) / 2, padding: 6, borderRadius: 12},
  picture: {width: 32, height: 32},
  rest: {flex: 1, flexDirection: 'row', alignItems: 'center', paddingHorizontal: 8},
  title: {width: 59, height: 25},
  gap: {flex: 1},
});
