import {useEffect, useEffectEvent} from 'react';

/** Makes a set of named events. `Events` tells what each of them carries. */
export function createEvents<Events extends Readonly<Record<keyof Events, unknown[]>>>() {
  type Name = keyof Events & string;
  type Listener<One extends Name> = (...data: Events[One]) => void;
  // A list is replaced, never changed: an event under way keeps the listeners that it began with.
  const lists = new Map<Name, readonly {hear: unknown}[]>();

  /** Listens until the returned function is called. */
  function on<One extends Name>(name: One, listener: Listener<One>): () => void {
    const own = {hear: listener};
    lists.set(name, [...(lists.get(name) ?? []), own]);
    return () => void lists.set(name, lists.get(name)?.filter(other => other !== own) ?? []);
  }

  return {
    on,

    off<One extends Name>(name: One, listener: Listener<One>): void {
      lists.set(name, lists.get(name)?.filter(({hear}) => hear !== listener) ?? []);
    },

    /** Tells everyone who listens at this moment. Nothing is kept for those who come later. */
    emit<One extends Name>(name: One, ...data: Events[One]): void {
      for (const {hear} of lists.get(name) ?? []) {
        try {
          (hear as Listener<One>)(...data);
        } catch (failure) {
          // One listener's fault is neither the raiser's nor the others'.
          console.error(`[events] A listener of "${name}" failed:`, failure);
        }
      }
    },

    /** Listens while the component is mounted. The listener sees what the component has drawn last. */
    useEvent<One extends Name>(name: One, listener: Listener<One>): void {
      const hear = useEffectEvent(listener);
      useEffect(() => on(name, (...data) => hear(...data)), [name]);
    },
  };
}
