/** Gives the tests' `window` an address and a history. As in a browser, a step back happens later. */
export function openTestPage(address: string) {
  const entries = [new URL(address, 'https://app.example')];
  const states: unknown[] = [null];
  let index = 0;
  const listeners = new Set<() => void>();
  const raise = () => listeners.forEach(listener => listener());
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
          raise();
        }, 10),
    },
    addEventListener: (_name: string, listener: () => void) => listeners.add(listener),
    dispatchEvent: raise,
  };
  Object.assign(window, members);
  Object.defineProperty(window, 'location', {configurable: true, get: () => entries[index]});

  return {
    address: () => window.location.pathname + window.location.search + window.location.hash,
    close: () => ['location', ...Object.keys(members)].forEach(name => Reflect.deleteProperty(window, name)),
  };
}
