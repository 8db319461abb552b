import {UserRound} from 'lucide-react-native';
import {Image, StyleSheet, View, type ColorValue} from 'react-native';
import {ms} from '@/ui/tokens';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';

const SIZE = ms(28);

/** The user's picture, or a person; a red dot tells of a newer app. */
export function ProfileTabIcon({color}: {color: ColorValue}) {
  const avatar = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const hasNewVersion = useNavigationContext(workspace => workspace.hasNewVersion);
  return (
    <View>
      {avatar ? (
        <Image source={{uri: avatar}} style={styles.avatar} accessible={false} />
      ) : (
        <UserRound size={SIZE} color={color} strokeWidth={1.6} />
      )}
      {hasNewVersion && <View style={styles.dot} accessibilityLabel="有新版本" />}
    </View>
  );
}

const styles = StyleSheet.create({
  avatar: {width: SIZE, height: SIZE, borderRadius: SIZE / 2},
  dot: {
    position: 'absolute',
    top: -4,
    right: -4,
    width: 8,
    height: 8,
    borderRadius: 8,
    backgroundColor: '#EF4444',
  },
});
