import {useState} from 'react';
import {formatOpsApiError} from '@/api/operations';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {showToast} from '@/core/toast';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {FIRST_FORM, type Operation, type OpsForm} from './opsRequests';

export interface OpsResult {
  title: string;
  success: boolean;
  /** The reply, as indented JSON. */
  payload: string;
}

export type Ops = ReturnType<typeof useOps>;

/** The forms of the operations page and the outcome of the last one sent. One is sent at a time. */
export function useOps() {
  const {fields: form, change} = useFormDraft<OpsForm>('operations', FIRST_FORM);
  const [result, setResult] = useState<OpsResult>();
  const [isBusy, run] = useOneAtATime();

  async function send({prepare, accepted, successText, failureText, afterwards}: Operation) {
    const request = prepare(form);
    if (typeof request === 'string') return showToast(request, 'error');
    const {status, data} = await request();
    const success = accepted.includes(status);
    const text = success ? successText : formatOpsApiError(data, failureText);
    showToast(text, success ? 'success' : 'error');
    const payload = JSON.stringify(data ?? (success ? {} : {message: text}), null, 2);
    setResult({title: success ? successText : failureText, success, payload});
    if (success) change(afterwards);
  }

  return {
    form,
    change,
    isBusy,
    submit: (operation: Operation) => run(() => send(operation)),
    result,
    dismissResult: () => setResult(undefined),
  };
}
