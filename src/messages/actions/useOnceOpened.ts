import {useState} from 'react';

/** True from the first opening on: what nobody opens is never built, and what was open can leave as it came. */
export function useOnceOpened(isOpen: boolean): boolean {
  const [wasOpened, setWasOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setWasOpened(true);
  return wasOpened || isOpen;
}
