import {useEffect, useEffectEvent, useState} from 'react';
import {useNavigationContext} from '../NavigationProvider';

/** The user has stopped typing by then. */
const TYPED_MS = 400;

/**
 * The inbox page lists its conversations a stretch at a time. As long as something is sought among them, it is read on
 * to its end. Tells whether there may be more to come; `onRead` is told, and waited for, at the end.
 */
export function useReadOn(query: string, onRead?: () => Promise<unknown>): boolean {
  const readOn = useNavigationContext(workspace => workspace.readOnAliInquirers);
  const [searched, setSearched] = useState('');
  const tellRead = useEffectEvent(() => onRead?.());
  const sought = query.trim();

  useEffect(() => {
    if (!sought) return;
    let isWanted = true;
    const timer = setTimeout(() => {
      readOn(() => isWanted)
        .then(() => (isWanted ? tellRead() : undefined))
        .catch((failure: unknown) => console.error('搜索询盘人失败:', failure))
        .finally(() => isWanted && setSearched(sought));
    }, TYPED_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [readOn, sought]);

  return sought !== '' && searched !== sought;
}
