import {useEffect, useState} from 'react';

const TYPING_PAUSE_MS = 300;

/** What has been typed, once the typing rests. */
export function useKeyword(searchText: string): string {
  const [keyword, setKeyword] = useState('');
  useEffect(() => {
    const timer = setTimeout(() => setKeyword(searchText.trim()), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [searchText]);
  return keyword;
}
