import type {ComponentRef} from 'react';
import type {View} from 'react-native';

const NOTHING = {width: 0, height: 0};

/** An element's size right after it was drawn, before it is shown. Where nothing is laid out it has none. */
export const boxOf = (
  element: Pick<ComponentRef<typeof View>, 'getBoundingClientRect'> | null,
): {width: number; height: number} => element?.getBoundingClientRect?.() ?? NOTHING;
