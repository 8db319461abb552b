import type {PressableProps} from 'react-native';

/**
 * Given as a prop, the role would turn the element into a <button>, and a card with buttons in it
 * would then be a button inside a button, which browsers refuse.
 */
export const buttonRole: Pick<PressableProps, 'role' | 'ref'> = {
  ref: view => {
    const element = view as unknown as Element | null;
    if (element && !element.hasAttribute('role')) element.setAttribute('role', 'button');
  },
};
