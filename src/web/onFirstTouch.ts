const TOUCHES = ['pointerdown', 'keydown'] as const;

/** Calls back once, when the user first presses something or types. Gives a function that ends the waiting. */
export function onFirstTouch(call: () => void): () => void {
  const touched = new AbortController();
  const listener = () => {
    touched.abort();
    call();
  };
  // On their way down: a text field keeps its keys to itself.
  for (const touch of TOUCHES)
    window.addEventListener(touch, listener, {signal: touched.signal, capture: true});
  return () => touched.abort();
}
