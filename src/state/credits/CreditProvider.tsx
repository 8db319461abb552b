import {useEffect, useLayoutEffect, useState, type PropsWithChildren} from 'react';
import {AppState} from 'react-native';
import {useStore} from 'zustand';
import {useCrossPlatformEvent} from '@/core/eventBus';
import {useAuthContext} from '@/core/session/AuthProvider';
import {onReturnToFront} from '@/device/browsing/returnToFront';
import {keepFresh, tellMoment} from '@/state/freshness/freshness';
import {CreditContext} from './CreditContext';
import {createCreditStore} from './creditStore';

const NOTICE_INTERVAL_MS = 30_000;

export {CreditContext, useCreditContext, useCreditStore} from './CreditContext';

export function CreditProvider({children}: PropsWithChildren) {
  const [credits] = useState(createCreditStore);
  const {store, follow} = credits;
  const session = useAuthContext(auth => auth.authData);
  // The reward for a filled questionnaire comes as a notice, so until one is filled the notices are looked after.
  const awaitsQuestionnaire = useStore(store, state => !state.questionnaireRecords?.length);
  const isPolling = awaitsQuestionnaire && Boolean(session?.accessToken);

  // Before the paint, so that a new user never sees a frame of the former one's balance.
  useLayoutEffect(() => follow(session), [follow, session]);

  useLayoutEffect(() => () => follow(null), [follow]);

  useCrossPlatformEvent('credit_done', () => tellMoment('charged'));
  useEffect(() => keepFresh('balance', store.getState().refreshCredit), [store]);
  useEffect(() => keepFresh('offers', store.getState().refreshOffers), [store]);
  useEffect(() => keepFresh('openPayment', store.getState().checkPayments), [store]);
  useEffect(() => onReturnToFront(credits.rereadRefused), [credits]);

  useEffect(() => {
    if (!isPolling) return undefined;
    const timer = setInterval(() => {
      if (AppState.currentState !== 'background') void store.getState().refreshNotifyMessages();
    }, NOTICE_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [isPolling, store]);

  return <CreditContext.Provider value={store}>{children}</CreditContext.Provider>;
}
