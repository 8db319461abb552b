import {useEffect, useState, type ComponentRef, type RefObject} from 'react';
import {Dimensions, type View} from 'react-native';

type ViewRef = RefObject<ComponentRef<typeof View> | null>;

/** Each drawn diagram is a browser page of its own: only those nearest to the screen's middle keep one. */
const MOST_LIVE = 4;
const LOOK_AGAIN_MS = 400;

interface Diagram {
  view: ViewRef;
  setLive: (isLive: boolean) => void;
}

const diagrams = new Set<Diagram>();
let nextChoice: ReturnType<typeof setTimeout> | undefined;
let timer: ReturnType<typeof setInterval> | undefined;

const distanceToMiddle = ({view}: Diagram) =>
  new Promise<number>(resolve => {
    if (!view.current) return resolve(Infinity);
    view.current.measureInWindow((_x, y, _width, height) =>
      resolve(Math.abs(y + height / 2 - Dimensions.get('window').height / 2)),
    );
  });

async function chooseLive() {
  if (diagrams.size <= MOST_LIVE) return diagrams.forEach(diagram => diagram.setLive(true));
  const all = [...diagrams];
  const distances = await Promise.all(all.map(distanceToMiddle));
  const nearest = all
    .map((diagram, index) => ({diagram, distance: distances[index]!}))
    .sort((one, other) => one.distance - other.distance)
    .map(({diagram}) => diagram);
  // The others leave first, so that there are never more pages than allowed.
  nearest.slice(MOST_LIVE).forEach(diagram => diagram.setLive(false));
  nearest.slice(0, MOST_LIVE).forEach(diagram => diagram.setLive(true));
}

function watch() {
  const isNeeded = diagrams.size > MOST_LIVE;
  if (isNeeded) timer ??= setInterval(() => void chooseLive(), LOOK_AGAIN_MS);
  else {
    clearInterval(timer);
    timer = undefined;
  }
  if (!isNeeded) return void chooseLive();
  // Diagrams come and go by the dozen, and each choice measures them all.
  nextChoice ??= setTimeout(() => {
    nextChoice = undefined;
    void chooseLive();
  });
}

/** Whether this diagram may keep a page now. */
export function useLiveDiagram(view: ViewRef): boolean {
  const [isLive, setLive] = useState(false);
  useEffect(() => {
    const diagram = {view, setLive};
    diagrams.add(diagram);
    watch();
    return () => {
      diagrams.delete(diagram);
      watch();
    };
  }, [view]);
  return isLive;
}
