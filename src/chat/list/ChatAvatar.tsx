import MessageCircle from 'lucide-react-native/icons/message-circle';
import {getFirstCharacter} from '@/core/text';
import {ms, palette} from '@/ui/tokens';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import {Avatar} from '@/ui/pictures/Avatar';

/** Chats about an inquirer are named "关于 " and the inquirer; the letter is the inquirer's. */
const ABOUT = '关于 ';

export const avatarLetter = (name: string): string =>
  getFirstCharacter(name.startsWith(ABOUT) ? name.slice(ABOUT.length) : name).toUpperCase();

export function ChatAvatar({name}: {name: string}) {
  return (
    <Avatar
      size={ms(48)}
      letter={avatarLetter(name)}
      letterSize={ms(18)}
      color={getAvatarBackgroundColor(name)}
    >
      {!name && <MessageCircle size={24} color={palette.white} />}
    </Avatar>
  );
}
