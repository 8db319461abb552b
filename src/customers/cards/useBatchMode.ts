import {useEffect, useState} from 'react';
import {useCustomerContext} from '@/state/customers/CustomerProvider';

/**
 * Batch mode of a page's list. The selection belongs to it: outside of it, and when the page goes away, nothing is
 * selected. It is the page's, since a window that gets another width draws the list anew.
 */
export function useBatchMode() {
  const [selectionMode, setSelectionMode] = useState(false);
  const clear = useCustomerContext(customers => customers.clearSelectedCompanies);
  useEffect(() => (selectionMode ? clear : clear()), [selectionMode, clear]);
  return {selectionMode, onSelectionModeChange: setSelectionMode};
}
