import {useState} from 'react';

/** A key under which a layer's content starts afresh, also when it is opened again before it has faded away. */
export function useOpeningKey(isOpen: boolean): number {
  const [opening, setOpening] = useState({isOpen, key: 0});
  if (opening.isOpen !== isOpen) setOpening({isOpen, key: opening.key + 1});
  return opening.key;
}
