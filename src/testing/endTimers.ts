// Stores ask again for as long as nobody answers. What they still wait for ends with the file of tests.
const start = globalThis.setTimeout;
const end = globalThis.clearTimeout;
const timers: ReturnType<typeof start>[] = [];

globalThis.setTimeout = new Proxy(start, {
  apply(_target, _this, given: Parameters<typeof start>) {
    timers.push(start(...given));
    return timers.at(-1);
  },
});

afterAll(() => timers.forEach(timer => end(timer)));
