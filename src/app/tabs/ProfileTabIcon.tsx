import UserRound from 'lucide-react-native/icons/user-round';
import {useState} from 'react';
import {Image, StyleSheet, View, type ColorValue} from 'react-native';
import {ms} from '@/ui/tokens';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {NewVersionDot} from '@/ui/NewVersionDot';

const SIZE = ms(28);

/** The user's picture, or a person; a red dot tells of a newer app. */
export function ProfileTabIcon({color}: {color: ColorValue}) {
  const avatar = useNavigationContext(workspace => workspace.avatarBlobUrl);
  const hasNewVersion = useNavigationContext(workspace => workspace.hasNewVersion);
  const [brokenAvatar, setBrokenAvatar] = useState<string>();
  return (
    <View>
      {avatar && avatar !== brokenAvatar ? (
        <Image
          source={{uri: avatar}}
          style={styles.avatar}
          accessible={false}
          onError={() => setBrokenAvatar(avatar)}
        />
      ) : (
        <UserRound size={SIZE} color={color} strokeWidth={1.6} />
      )}
      {hasNewVersion && <NewVersionDot style={styles.dot} />}
    </View>
  );
}

const styles = StyleSheet.create({
  avatar: {width: SIZE, height: SIZE, borderRadius: SIZE / 2},
  dot: {position: 'absolute', top: -4, right: -4},
});
