import type {ViewStyle} from 'react-native';

let room: number | undefined;

/** Measured once: most mice bring a bar of its own width, fingers and many a Mac one that lies over the rows. */
export function scrollBarRoom(): number {
  if (room !== undefined) return room;
  // Before Safari 18.2 a list without a bar keeps no room for one.
  if (!CSS.supports('scrollbar-gutter: stable')) return (room = 0);
  const box = document.createElement('div');
  box.style.cssText = 'position: absolute; width: 50px; overflow-y: scroll; visibility: hidden';
  document.body.append(box);
  room = box.offsetWidth - box.clientWidth;
  box.remove();
  return room;
}

export const KEEPS_BAR_ROOM = {scrollbarGutter: 'stable'} as ViewStyle;
