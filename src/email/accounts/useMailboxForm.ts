import {useState} from 'react';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {showDialog} from '@/device/dialog';
import {useEmailContext, useEmailStore} from '@/state/email/EmailProvider';
import {readEmail, validateEmail} from '@/state/login/contact';
import {useOneTask} from '@/ui/useOneTask';

export const MAX_MAILBOXES = 5;

const WRONG_ADDRESS = '请输入正确的邮箱格式';
const EMPTY = {providerId: undefined as number | undefined, address: ''};

export type MailboxForm = ReturnType<typeof useMailboxForm>;

/** What is typed to add a mailbox. It outlasts the closing of its dialog, and all but the code the end of the app. */
export function useMailboxForm(tell: {added: () => void; failed: (error: unknown) => void}) {
  const providers = useEmailContext(email => email.emailProviders);
  const providersPhase = useEmailContext(email => email.providersPhase);
  const refreshProviders = useEmailContext(email => email.refreshEmailProviders);
  const addEmailAccount = useEmailContext(email => email.addEmailAccount);
  const [isOpen, setIsOpen] = useState(false);
  const {fields, change, end} = useFormDraft('mailbox', EMPTY);
  const store = useEmailStore();
  const code = useEmailContext(email => email.newMailboxCode);
  const setCode = (newMailboxCode: string) => store.setState({newMailboxCode});
  const [isCodeShown, setIsCodeShown] = useState(false);
  const {isBusy: isAdding, run} = useOneTask(isOpen);
  const {providerId, address} = fields;

  function close() {
    setIsOpen(false);
    setIsCodeShown(false);
  }

  function giveUp() {
    close();
    setCode('');
    end();
  }

  async function add(isStillOpen: () => boolean) {
    if (providerId === undefined || !address || !code) return showDialog('错误', '请填写所有必填项');
    if (!validateEmail(address)) return showDialog('错误', WRONG_ADDRESS);
    try {
      await addEmailAccount({
        email_provider_id: providerId,
        email: readEmail(address),
        imap_username: readEmail(address),
        imap_secret: code,
      });
      // Closed meanwhile, it may already hold the next mailbox.
      if (isStillOpen()) close();
      if (store.getState().newMailboxCode === code) setCode('');
      end(fields);
      tell.added();
    } catch (error) {
      tell.failed(error);
    }
  }

  return {
    isOpen,
    open: () => setIsOpen(true),
    close,
    cancel: giveUp,
    providers,
    providersPhase,
    refreshProviders,
    provider: providers.find(({id}) => id === providerId),
    chooseProvider: (id: number) => change({providerId: id}),
    address,
    addressError: address && !validateEmail(address) ? WRONG_ADDRESS : '',
    handleEmailChange: (text: string) => change({address: text}),
    code,
    setCode,
    isCodeShown,
    toggleCodeShown: () => setIsCodeShown(!isCodeShown),
    isAdding,
    handleSubmit: () => run(add),
  };
}
