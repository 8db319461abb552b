/** Something that wants to know where it stands in the window. */
interface Pinned {
  /** Measures and reports the vertical position and height; says nothing when it cannot. */
  measure: (report: (y: number, height: number) => void) => void;
  getWindowHeight: () => number;
  onMeasured: (y: number, height: number) => void;
}

interface Entry {
  pinned: Pinned;
  y: number;
  isOnScreen: boolean;
}

export const PIN_MEASURE_INTERVAL_MS = 80;
const TICKS_PER_PROBE = 5;

const entries = new Set<Entry>();
let timer: ReturnType<typeof setInterval> | null = null;
let ticks = 0;

function measure(entry: Entry) {
  entry.pinned.measure((y, height) => {
    const hasMoved = y !== entry.y;
    entry.y = y;
    entry.isOnScreen = y < entry.pinned.getWindowHeight() && y + height > 0;
    entry.pinned.onMeasured(y, height);
    // Whatever moved it has probably moved the others of its list too.
    if (hasMoved)
      for (const other of entries) if (!other.isOnScreen && other !== entry) other.isOnScreen = true;
  });
}

/**
 * One clock for all. It measures what is on the screen; of the rest one now and then, because nothing
 * tells that a list has been scrolled. So fifty tables in a chat cost about as much as one.
 */
function tick() {
  ticks += 1;
  const hidden: Entry[] = [];
  for (const entry of entries) {
    if (entry.isOnScreen) measure(entry);
    else hidden.push(entry);
  }
  const probe = ticks % TICKS_PER_PROBE === 0 && hidden[Math.floor(ticks / TICKS_PER_PROBE) % hidden.length];
  if (probe) measure(probe);
}

/** Measures at once and from then on steadily. Returns its own stop. */
export function followPosition(pinned: Pinned) {
  const entry: Entry = {pinned, y: NaN, isOnScreen: true};
  entries.add(entry);
  measure(entry);
  timer ??= setInterval(tick, PIN_MEASURE_INTERVAL_MS);
  return () => {
    entries.delete(entry);
    if (entries.size > 0 || timer === null) return;
    clearInterval(timer);
    timer = null;
  };
}
