import {useEffect, useState} from 'react';

const SHOWN_MS = 3000;

/** Whether the user is being thanked for a rating, and how to begin. Pressing on does not make it longer. */
export function useThanks(): [boolean, () => void] {
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    if (!isShown) return;
    const timer = setTimeout(() => setIsShown(false), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [isShown]);
  return [isShown, () => setIsShown(true)];
}
