import {useContext, useEffect, useState} from 'react';
import {PlacesContext} from './PlacesContext';

/** A state of a page that is found again when the user comes back to it. Give it a value that JSON can hold. */
export function useKeptState<T>(name: string, first: T) {
  const places = useContext(PlacesContext);
  const [value, setValue] = useState(() => (places?.read(name) as T | undefined) ?? first);
  useEffect(() => places?.keep(name), [places, name]);
  useEffect(() => places?.write(name, value), [places, name, value]);
  return [value, setValue] as const;
}
