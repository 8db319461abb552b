import {useImperativeHandle, useLayoutEffect, useRef, type ComponentRef, type Ref} from 'react';
import type {Pressable, Role} from 'react-native';

type PressableInstance = ComponentRef<typeof Pressable>;

/**
 * Given as a property, the role would turn the element into a <button>. A card with buttons in it would
 * then be a button inside a button, which browsers refuse, so here the element itself is told its role.
 */
export function useRole(
  role: Role,
  ref?: Ref<PressableInstance>,
): {role?: Role; ref?: Ref<PressableInstance>} {
  const own = useRef<PressableInstance>(null);
  useImperativeHandle(ref, () => own.current as PressableInstance);

  const isButton = role === 'button';
  useLayoutEffect(() => {
    if (isButton) (own.current as unknown as Element | null)?.setAttribute('role', 'button');
  }, [isButton]);
  return {ref: own, role: isButton ? undefined : role};
}
