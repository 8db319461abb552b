import type {ComponentRef, Ref} from 'react';
import type {Pressable, Role} from 'react-native';

type PressableRef = Ref<ComponentRef<typeof Pressable>>;

/** The properties that tell screen readers what a pressable is. */
export function useRole(role: Role, ref?: PressableRef): {role?: Role; ref?: PressableRef} {
  return {role, ref};
}
