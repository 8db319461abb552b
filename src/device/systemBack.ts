import {useEffect, useEffectEvent} from 'react';
import {BackHandler} from 'react-native';

/** The phone's back key reaches the navigation by itself. */
export function useSystemBack(_goBack: () => boolean): void {}

/** Takes the back key for as long as the caller is shown. Who came last is asked first. */
export function useOwnBackStep(step: () => void): void {
  const takeStep = useEffectEvent(step);
  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
      takeStep();
      return true;
    });
    return () => subscription.remove();
  }, []);
}
