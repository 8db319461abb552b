import {useState} from 'react';
import {useFormDraft} from '@/core/drafts/useFormDraft';
import {useOneTask} from '@/ui/useOneTask';

interface ChatNameForm {
  /** Undefined while the form is closed. */
  chat: {id: number; name?: string} | undefined;
  /** Tells why the name was refused. */
  store: (name: string) => Promise<string | undefined>;
  onClose: () => void;
}

/** The new name of a chat. It is stored once for each press, and closes no form that has been opened since. */
export function useChatNameForm({chat, store, onClose}: ChatNameForm) {
  const {fields, change, end} = useFormDraft(`chatName.${chat?.id}`, {name: chat?.name ?? ''});
  const {name} = fields;
  const [refusal, setRefusal] = useState<string>();
  const {run} = useOneTask(chat !== undefined);

  function close() {
    end();
    setRefusal(undefined);
    onClose();
  }

  const save = () =>
    run(async isStillOpen => {
      setRefusal(undefined);
      const reason = await store(name);
      if (!isStillOpen()) return;
      if (reason) setRefusal(reason);
      else close();
    });

  const field = {
    value: name,
    onChangeText: (typed: string) => change({name: typed}),
    onSubmitEditing: save,
    showError: refusal !== undefined,
    errorMessage: refusal,
  };
  return {name, field, save, close};
}
