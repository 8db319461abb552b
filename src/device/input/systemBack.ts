import {useEffect, useEffectEvent} from 'react';
import {BackHandler} from 'react-native';

/** The phone's back key reaches the navigation by itself. */
export function useSystemBack(_goBack: () => boolean): void {}
export const takeStepOnPage = (): boolean => false;
export function watchStepsOnPage(_watcher: () => void): void {}

/** Takes the back key for as long as the caller is shown and in front. Who came last is asked first. */
export function useOwnBackStep(step: () => void, isInFront = true): void {
  const takeStep = useEffectEvent(step);
  useEffect(() => {
    if (!isInFront) return;
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      takeStep();
      return true;
    });
    return () => subscription.remove();
  }, [isInFront]);
}
