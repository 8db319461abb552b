import {useState} from 'react';
import {formatOpsApiError} from '@/api/operations';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {NETWORK_ERROR_TEXT, refusalText} from '@/core/request/failureText';
import {lostActionText} from '@/core/request/lostAnswer';
import {showToast} from '@/core/toast';
import type {GeneralModalProps} from '@/ui/layers/GeneralModal';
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
  const {fields, change: keep} = useFormDraft<OpsForm>('operations', FIRST_FORM);
  // Never kept: whoever comes back must not find a dialog in which one press ends an organisation.
  const [confirmation, setConfirmation] = useState({isConfirming: false, confirmedId: ''});
  const form = {...fields, ...confirmation};
  function change({isConfirming, confirmedId, ...typed}: Partial<OpsForm>) {
    setConfirmation(now => ({
      isConfirming: isConfirming ?? now.isConfirming,
      confirmedId: confirmedId ?? now.confirmedId,
    }));
    keep(typed);
  }
  const [result, setResult] = useState<OpsResult>();
  const [isBusy, run] = useOneAtATime();
  /** Its last answer was lost, and nothing tells whether it was carried out. */
  const [unclear, setUnclear] = useState<Operation>();
  const [repetition, setRepetition] = useState<Operation>();

  async function send(operation: Operation, isRepetition = false) {
    const {prepare, accepted, successText, failureText, afterwards} = operation;
    const request = prepare(form);
    if (typeof request === 'string') return showToast(request, 'error');
    if (operation === unclear && !isRepetition) return setRepetition(operation);
    setRepetition(undefined);
    const {status, data, error, noAnswer} = await request();
    const isLost = noAnswer && error === NETWORK_ERROR_TEXT;
    setUnclear(isLost ? operation : undefined);
    if (isLost) {
      const message = lostActionText(undefined);
      showToast(message, 'error');
      return setResult({title: '结果未知', success: false, payload: JSON.stringify({message}, null, 2)});
    }
    const success = accepted.includes(status);
    const text = success ? successText : formatOpsApiError(data, refusalText(error, failureText));
    showToast(text, success ? 'success' : 'error');
    const payload = JSON.stringify(data ?? (success ? {} : {message: text}), null, 2);
    setResult({title: success ? successText : failureText, success, payload});
    if (success) change(afterwards);
  }

  const repetitionDialog: GeneralModalProps = {
    visible: repetition !== undefined,
    type: 'confirm',
    title: '确认再次提交',
    description: '上一次提交没有收到答复，可能已经生效。请先核对，确定要再次提交吗？',
    confirmText: '再次提交',
    onConfirm: () => repetition && run(() => send(repetition, true)),
    onClose: () => setRepetition(undefined),
  };

  return {
    form,
    change,
    isBusy,
    submit: (operation: Operation) => run(() => send(operation)),
    repetitionDialog,
    result,
    dismissResult: () => setResult(undefined),
  };
}
