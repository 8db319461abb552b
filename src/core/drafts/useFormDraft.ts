import {useCallback} from 'react';
import {isRecord} from '@/core/readers';
import {createDrafts} from './createDrafts';
import {draftKeys, writeDraft} from './keptDrafts';

const FORMS = 'form';
const forms = createDrafts(FORMS, value => (isRecord(value) ? value : undefined));

/**
 * The fields of a form. What is typed lies over the given values, whenever those come or change, and outlasts the
 * screen, the page and the app. It ends when the form is stored or given up, and with the user's sign-out.
 */
export function useFormDraft<Fields extends object>(id: string, given: Fields) {
  const typed = forms.useDraft(id);
  const change = useCallback(
    (changes: Partial<Fields>) => forms.write(id, {...forms.read(id), ...changes}),
    [id],
  );
  const end = useCallback(
    (stored?: Fields) => {
      const now = Object.entries(forms.read(id) ?? {});
      // What was typed while the form was being stored is a new edit.
      const isStored = !stored || now.every(([name, value]) => stored[name as keyof Fields] === value);
      if (isStored) forms.write(id, undefined);
    },
    [id],
  );
  const fields = {...given, ...typed} as Fields;
  return {fields, change, end};
}

export function endFormDrafts(): void {
  for (const key of draftKeys(`${FORMS}.`)) writeDraft(key, undefined);
}
