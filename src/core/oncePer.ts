/** Gives a function that works out its result once for each object, and keeps it as long as the object lives. */
export function oncePer<Key extends object, Result extends object>(make: (key: Key) => Result) {
  const made = new WeakMap<Key, Result>();
  return (key: Key): Result => {
    let result = made.get(key);
    if (!result) made.set(key, (result = make(key)));
    return result;
  };
}
