import {useStore} from 'zustand';
import {createStore} from 'zustand/vanilla';
import type {Price, Purchase} from './quote';

/** What the user has chosen to pay for, with its sum, as both were at that press. */
interface PricedPurchase extends Purchase, Price {
  onPaid?: () => void;
}

/** Outside the screens: the till stays open when the one that led to it goes, as in a window that is made narrow. */
const tillStore = createStore<{purchase?: PricedPurchase}>(() => ({}));

export const openTill = (purchase: PricedPurchase): void => tillStore.setState({purchase});
export const closeTill = (): void => tillStore.setState({purchase: undefined});
export const useTill = () => useStore(tillStore, ({purchase}) => purchase);
