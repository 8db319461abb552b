import {useEffect} from 'react';
import {useIsInFront} from '@/navigation/useIsInFront';
import {noteShown} from './freshness';
import type {Fact} from './readAgain';

/** For the screen of a fact that is read again only while it is shown. */
export function useShown(fact: Fact): void {
  const isInFront = useIsInFront();
  useEffect(() => (isInFront ? noteShown(fact) : undefined), [fact, isInFront]);
}
