import Mail from 'lucide-react-native/icons/mail';
import type {PropsWithChildren} from 'react';
import {getFirstCharacter} from '@/core/text';
import {getAvatarBackgroundColor} from '@/state/workspace/avatar';
import {Avatar} from '@/ui/pictures/Avatar';
import {palette} from '@/ui/tokens';

interface MailAvatarProps extends PropsWithChildren {
  name: string;
  size: number;
  color?: string;
  /** False: an envelope stands for the letter. */
  hasLetter?: boolean;
}

export function MailAvatar({name, size, color, hasLetter = name !== '', children}: MailAvatarProps) {
  return (
    <Avatar
      size={size}
      letter={hasLetter ? getFirstCharacter(name).toUpperCase() : ''}
      color={color || getAvatarBackgroundColor(name)}
    >
      {!hasLetter && <Mail size={size / 2} color={palette.white} />}
      {children}
    </Avatar>
  );
}
