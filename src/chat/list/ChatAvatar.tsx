import {MessageCircle} from 'lucide-react-native';
import {StyleSheet, Text, View} from 'react-native';
import {ms} from '@/ui/tokens';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';

/** Chats about an inquirer are named "关于 " and the inquirer; the letter is the inquirer's. */
const ABOUT = '关于 ';

export function avatarLetter(name: string): string {
  const [letter = ''] = name.startsWith(ABOUT) ? name.slice(ABOUT.length) : name;
  return letter.toUpperCase();
}

export function ChatAvatar({name}: {name: string}) {
  return (
    <View style={[styles.circle, {backgroundColor: getAvatarBackgroundColor(name)}]}>
      {name ? (
        <Text style={styles.letter}>{avatarLetter(name)}</Text>
      ) : (
        <MessageCircle size={24} color="#ffffff" />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {
    width: ms(48),
    height: ms(48),
    borderRadius: ms(24),
    alignItems: 'center',
    justifyContent: 'center',
  },
  letter: {fontSize: ms(18), fontWeight: '600', color: '#ffffff'},
});
