import {useEffect, useEffectEvent, useState} from 'react';
import {useNavigationContext} from '../NavigationProvider';

/** The user has stopped typing by then. */
const TYPED_MS = 400;

/** Says honestly how far a search is that has found nobody yet. */
export const useSearchNote = (): string =>
  useNavigationContext(({aliInquirers}) => `已查找${aliInquirers.length}个会话，正在继续查找...`);

/**
 * The inbox page lists its conversations a stretch at a time. As long as something is sought among them, it is read on
 * to its end. Tells whether there may be more to come; `onRead` is told, and waited for, after each stretch.
 */
export function useReadOn(query: string, onRead?: () => Promise<unknown>): boolean {
  const readOn = useNavigationContext(workspace => workspace.readOnAliInquirers);
  // The page can have more conversations all the same.
  const isWhole = useNavigationContext(workspace => workspace.aliInquirersEnd === 'reached');
  // A search can be typed before the list has come.
  const isThere = useNavigationContext(workspace => workspace.aliInquirers.length > 0);
  const [searched, setSearched] = useState('');
  const tellRead = useEffectEvent(() => onRead?.());
  const sought = query.trim();

  useEffect(() => {
    if (!sought || isWhole || !isThere) return;
    let isWanted = true;
    const timer = setTimeout(() => {
      readOn(() => isWanted, tellRead)
        .catch((failure: unknown) => console.error('搜索询盘人失败:', failure))
        .finally(() => isWanted && setSearched(sought));
    }, TYPED_MS);
    return () => {
      isWanted = false;
      clearTimeout(timer);
    };
  }, [readOn, sought, isWhole, isThere]);

  return isThere && sought !== '' && !isWhole && searched !== sought;
}
