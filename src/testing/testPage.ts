/** Gives the tests' `window` an address and a history. As in a browser, a step back happens later. */
export function openTestPage(address: string) {
  const entries = [new URL(address, 'https://app.example')];
  const states: unknown[] = [null];
  let index = 0;
  const listeners = new Set<{name: string; listener: () => void}>();
  const raise = (event: string) => listeners.forEach(({name, listener}) => name === event && listener());
  const resolve = (next: string) => new URL(next, entries[index]);

  const members = {
    history: {
      get length() {
        return entries.length;
      },
      get state() {
        return states[index];
      },
      pushState(state: unknown, _title: string, next: string) {
        entries.splice(index + 1, Infinity, resolve(next));
        index++;
        states[index] = state;
      },
      replaceState(state: unknown, _title: string, next: string) {
        entries[index] = resolve(next);
        states[index] = state;
      },
      back: () =>
        setTimeout(() => {
          if (index === 0) return;
          index--;
          raise('popstate');
        }, 10),
    },
    addEventListener(name: string, listener: () => void) {
      // The page takes a listener once, however often it is given.
      if (![...listeners].some(known => known.name === name && known.listener === listener))
        listeners.add({name, listener});
    },
    removeEventListener(name: string, listener: () => void) {
      for (const known of listeners)
        if (known.name === name && known.listener === listener) listeners.delete(known);
    },
    dispatchEvent: ({type}: {type: string}) => raise(type),
  };
  Object.assign(window, members);
  Object.defineProperty(window, 'location', {configurable: true, get: () => entries[index]});

  return {
    address: () => window.location.pathname + window.location.search + window.location.hash,
    close: () => ['location', ...Object.keys(members)].forEach(name => Reflect.deleteProperty(window, name)),
  };
}
