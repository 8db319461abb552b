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

const KEPT = {scrollbarGutter: 'stable'} as ViewStyle;

/** Some browsers would keep it even for bars that they never show. */
export const keepsBarRoom = (): ViewStyle | undefined => (scrollBarRoom() > 0 ? KEPT : undefined);
