import {useState} from 'react';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import type {AreaId} from './areas';

// The first word found counts, so a list or a company opened from a chat belongs to the chats.
const AREA_WORDS: readonly (readonly [word: string, area: AreaId])[] = [
  ['ali-chat', 'ali'],
  ['chat', 'chat'],
  ['user-menu', 'profile'],
  ['file', 'file'],
  ['email', 'email'],
  ['customer', 'customer'],
  ['team', 'team'],
];

export const areaOfPath = (path: string): AreaId | undefined =>
  AREA_WORDS.find(([word]) => path.includes(word))?.[1];

/** The area of the current path. A path that names none leaves it as it was. */
export function useActiveArea<First extends AreaId | ''>(first: First) {
  const ofPath = useSimpleNavigation(router => areaOfPath(router.currentRoutePath));
  const [area, setArea] = useState<AreaId | First>(ofPath ?? first);
  const [followed, setFollowed] = useState(ofPath);
  if (ofPath !== followed) {
    setFollowed(ofPath);
    if (ofPath) setArea(ofPath);
  }
  return [area, setArea] as const;
}
