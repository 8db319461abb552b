import type {PropsWithChildren} from 'react';
import {getFirstCharacter} from '@/core/text';
import {Avatar} from './Avatar';

interface InquirerAvatarProps {
  name: string | null | undefined;
  size: number;
  /** The letter of somebody without a name. */
  fallback?: string;
  color?: string;
}

/** The first letter of a name on the colour of the inbox. Its children lie over it, such as a badge. */
export function InquirerAvatar({name, fallback = 'U', ...avatar}: PropsWithChildren<InquirerAvatarProps>) {
  return <Avatar {...avatar} letter={getFirstCharacter(name).toUpperCase() || fallback} />;
}
