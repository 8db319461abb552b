import {createContext, useContext, useMemo, type PropsWithChildren} from 'react';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';

const {TAG_MANAGE, COMPANY_DETAIL} = MOBILE_ROUTES.CUSTOMER;

interface CustomerNativeStackBridge {
  openTagManage(): void;
  openCompanyDetail(): void;
}

interface BridgeProps {
  navigate: (routeName: typeof TAG_MANAGE | typeof COMPANY_DETAIL) => void;
}

const BridgeContext = createContext<CustomerNativeStackBridge | null>(null);

/** The way out of the list around the caller; none outside the phone's two lists of companies. */
export const useCustomerNativeStackBridge = () => useContext(BridgeContext);

/** Lets whatever a list of companies holds open its pages in the stack of that list. */
export function CustomerNativeStackBridgeProvider({navigate, children}: PropsWithChildren<BridgeProps>) {
  const bridge = useMemo(
    () => ({openTagManage: () => navigate(TAG_MANAGE), openCompanyDetail: () => navigate(COMPANY_DETAIL)}),
    [navigate],
  );
  return <BridgeContext.Provider value={bridge}>{children}</BridgeContext.Provider>;
}
