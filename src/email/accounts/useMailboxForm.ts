import {useState} from 'react';
import {showDialog} from '@/device/dialog';
import {useEmailContext} from '@/state/email/EmailProvider';
import {validateEmail} from '@/state/login/contact';
import {useOneAtATime} from '@/ui/useOneAtATime';

export const MAX_MAILBOXES = 5;

const WRONG_ADDRESS = '请输入正确的邮箱格式';
const EMPTY = {providerId: undefined as number | undefined, address: '', code: ''};

export type MailboxForm = ReturnType<typeof useMailboxForm>;

/** What is typed to add a mailbox. It outlasts the closing of its dialog; the code is kept nowhere else. */
export function useMailboxForm(tell: {added: () => void; failed: (error: unknown) => void}) {
  const providers = useEmailContext(email => email.emailProviders);
  const addEmailAccount = useEmailContext(email => email.addEmailAccount);
  const [isOpen, setIsOpen] = useState(false);
  const [fields, setFields] = useState(EMPTY);
  const [isCodeShown, setIsCodeShown] = useState(false);
  const [isAdding, runAlone] = useOneAtATime();
  const {providerId, address, code} = fields;
  const change = (changes: Partial<typeof EMPTY>) => setFields(now => ({...now, ...changes}));

  async function add() {
    if (providerId === undefined || !address || !code) return showDialog('错误', '请填写所有必填项');
    if (!validateEmail(address)) return showDialog('错误', WRONG_ADDRESS);
    try {
      await addEmailAccount({
        email_provider_id: providerId,
        email: address,
        imap_username: address,
        imap_secret: code,
      });
      setIsOpen(false);
      setFields(EMPTY);
      tell.added();
    } catch (error) {
      tell.failed(error);
    }
  }

  return {
    isOpen,
    open: () => setIsOpen(true),
    close: () => setIsOpen(false),
    providers,
    provider: providers.find(({id}) => id === providerId),
    chooseProvider: (id: number) => change({providerId: id}),
    address,
    addressError: address && !validateEmail(address) ? WRONG_ADDRESS : '',
    handleEmailChange: (text: string) => change({address: text}),
    code,
    setCode: (text: string) => change({code: text}),
    isCodeShown,
    toggleCodeShown: () => setIsCodeShown(!isCodeShown),
    isAdding,
    handleSubmit: () => runAlone(add),
  };
}
