import {useEffect, useRef, useState} from 'react';
import {takeAnswer} from '@/core/questions';
import {showToast} from '@/core/toast';
import {getOneTalkAPI} from '@/onetalk/registry';
import {handleSessionUpdated} from '@/onetalk/sync/uploads';
import {useOneAtATime} from '@/ui/useOneAtATime';

/** "none" also while the page has not been asked. */
type TransferState = 'none' | 'offered' | 'importing';

function pageApi() {
  const api = getOneTalkAPI();
  if (!api) throw new Error('OneTalk API not available');
  return api;
}

async function hasTransferNotice(aliInquirerId: string): Promise<boolean> {
  try {
    const hasNotice = await pageApi().hasTransferHistoryNotice({ali_inquirer_id: aliInquirerId});
    console.log('[InquirerMessages] State updated - hasTransferHistory set to:', hasNotice);
    return hasNotice;
  } catch (error) {
    console.error('[InquirerMessages] Error checking transfer history:', error);
    return false;
  }
}

/**
 * What another seller wrote with this buyer before handing the conversation over. The page is asked only once
 * the conversation's own beginning is shown. Whoever uses this is made anew for each inquirer.
 */
export function useTransferHistory(
  aliInquirerId: string,
  isAtBeginning: boolean,
  loadImported: () => Promise<void>,
) {
  const [isOffered, setIsOffered] = useState(false);
  const [isImporting, run] = useOneAtATime();
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => void (isShown.current = false);
  }, []);

  useEffect(() => {
    return isAtBeginning ? takeAnswer(hasTransferNotice(aliInquirerId), setIsOffered) : undefined;
  }, [aliInquirerId, isAtBeginning]);

  async function importHistory() {
    let isImported = false;
    try {
      const history = await pageApi().extractTransferHistory({ali_inquirer_id: aliInquirerId});
      if (history?.messages.length) {
        if (!(await handleSessionUpdated(history))) throw new Error('The history was not stored');
        console.log('[InquirerMessages] Transfer history saved to backend');
        // The store would load for whoever is open by now.
        if (isShown.current) await loadImported();
        setIsOffered(false);
        isImported = true;
      } else console.warn('[InquirerMessages] No transfer history messages extracted');
    } catch (error) {
      console.error('[InquirerMessages] Error extracting transfer history:', error);
    }
    if (!isImported && isShown.current) showToast('暂时没有读到历史沟通，请稍后再试', 'error');
  }

  const state: TransferState = isImporting ? 'importing' : isOffered ? 'offered' : 'none';
  return {state, importHistory: () => void run(importHistory)};
}
