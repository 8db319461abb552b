const TOUCHES = ['pointerdown', 'keydown'] as const;

const anything = () => true;

/** Calls back once, when the user first presses something or types. Gives a function that ends the waiting. */
export function onFirstTouch(call: () => void, counts: (target: Node) => boolean = anything): () => void {
  const touched = new AbortController();
  const listener = ({target}: Event) => {
    if (!counts(target as Node)) return;
    touched.abort();
    call();
  };
  // On their way down: a text field keeps its keys to itself.
  for (const touch of TOUCHES)
    window.addEventListener(touch, listener, {signal: touched.signal, capture: true});
  return () => touched.abort();
}
