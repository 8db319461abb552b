import {useState} from 'react';

/** What a dialog gets that is drawn anew, under its `key`, each time that it opens. */
export interface Opening<Kind> {
  key: number;
  kind: Kind;
  visible: boolean;
  onClose: () => void;
}

/**
 * Each opening of a dialog starts empty, and an answer that comes late finds only the opening that asked:
 * it neither fills nor closes a later one.
 */
export function useOpening<Kind>(): [opening: Opening<Kind> | undefined, open: (kind: Kind) => void] {
  const [latest, setLatest] = useState<Omit<Opening<Kind>, 'onClose'>>();
  const open = (kind: Kind) => setLatest(last => ({key: (last?.key ?? 0) + 1, kind, visible: true}));
  const onClose = () => setLatest(now => (now && now.key === latest?.key ? {...now, visible: false} : now));
  return [latest && {...latest, onClose}, open];
}
