import {useWhileInFront} from '@/navigation/useWhileInFront';
import {useCallback} from 'react';
import {noteShown} from './freshness';
import type {Fact} from './readAgain';

/** For the screen of a fact that is read again only while it is shown. */
export const useShown = (fact: Fact): void => useWhileInFront(useCallback(() => noteShown(fact), [fact]));
