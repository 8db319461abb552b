import UserRound from 'lucide-react-native/icons/user-round';
import {useState} from 'react';
import {Image, StyleSheet, Text, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {zIndex} from '@/ui/designTokens';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {palette} from '@/ui/tokens';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {AREAS, type Area} from '../areas';

type BottomNavTab = Area;

export const BAR_HEIGHT = 84;
const INK = palette.black;
const ACTIVE = palette.brand_1;

const TABS: readonly BottomNavTab[] = [
  ...AREAS,
  {
    id: 'profile',
    label: '我的',
    route: ROUTES.PROFILE,
    icon: () => <ProfileIcon color={INK} />,
    selectedIcon: () => <ProfileIcon color={ACTIVE} />,
  },
];

interface LeftNavigationProps {
  currentRoute?: string;
  /** Told of every tab but the profile's, which opens its page by itself. */
  onTabPress?: (id: string) => void;
}

/** The tabs along the lower edge of a narrow window. */
export function LeftNavigation({currentRoute = ROUTES.CHAT, onTabPress}: LeftNavigationProps) {
  const navigate = useSimpleNavigation(router => router.navigate);
  if (!useIsPageCompact()) return null;

  const activeRoute = currentRoute === ROUTES.MOBILE_USER_MENU ? ROUTES.PROFILE : currentRoute;
  return (
    <View role="tablist" style={styles.bar}>
      {TABS.map(({id, label, route, icon: Icon, selectedIcon: SelectedIcon}) => {
        const isActive = route === activeRoute;
        return (
          <GeneralPressable
            key={id}
            role="tab"
            aria-label={label}
            aria-selected={isActive}
            hoverType="opacity"
            onPress={() => (id === 'profile' ? navigate(ROUTES.MOBILE_USER_MENU) : onTabPress?.(id))}
            style={styles.tab}
          >
            <View style={styles.icon}>{isActive ? <SelectedIcon /> : <Icon />}</View>
            <Text style={[styles.label, isActive && styles.activeLabel]}>{label}</Text>
          </GeneralPressable>
        );
      })}
    </View>
  );
}

/** The person stands in while the user's picture loads, and for one that cannot be shown. */
function ProfileIcon({color}: {color: string}) {
  const avatar = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const [loaded, setLoaded] = useState<string>();
  return (
    <>
      {(!avatar || loaded !== avatar) && <UserRound size={24} color={color} strokeWidth={1.7} />}
      {!!avatar && (
        <Image
          aria-label="用户头像"
          source={{uri: avatar}}
          onLoad={() => setLoaded(avatar)}
          style={styles.avatar}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  bar: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    zIndex: zIndex.docked,
    flexDirection: 'row',
    height: BAR_HEIGHT,
    overflow: 'hidden',
    borderTopWidth: 1,
    borderColor: 'rgba(15, 17, 21, 0.06)',
    backgroundColor: palette.bg_1,
  },
  tab: {flex: 1, alignItems: 'center', gap: 4, paddingTop: 12},
  icon: {width: 28, height: 28, alignItems: 'center', justifyContent: 'center'},
  avatar: {position: 'absolute', width: 24, height: 24, borderRadius: 12},
  label: {fontSize: 10, lineHeight: 14, color: INK},
  activeLabel: {fontWeight: '700', color: ACTIVE},
});
