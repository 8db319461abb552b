import type {ProspectCompany} from './types';

type Field = keyof ProspectCompany;

/**
 * Remembers since when each changed field of a company is known, so that an answer that was asked for earlier
 * but comes later (a long list, a slow detail) does not undo a read mark, a tag or unlocked contacts.
 */
export function createRecentChanges() {
  const knownSince = new Map<number, Map<Field, number>>();

  return {
    note(before: ProspectCompany | undefined, after: ProspectCompany, since: number) {
      if (before === after) return;
      const fields = knownSince.get(after.id) ?? new Map<Field, number>();
      for (const field of Object.keys(after) as Field[]) {
        if (after[field] !== before?.[field]) fields.set(field, since);
      }
      knownSince.set(after.id, fields);
    },

    /** The answered record, with those of the current one's fields that are newer than the question. */
    keepNewer(answered: ProspectCompany, current: ProspectCompany | undefined, asked: number) {
      const newer = [...(knownSince.get(answered.id) ?? [])].filter(([, since]) => since > asked);
      if (!current || newer.length === 0) return answered;
      return {...answered, ...Object.fromEntries(newer.map(([field]) => [field, current[field]]))};
    },

    hasChangedSince: (companyId: number, asked: number) =>
      [...(knownSince.get(companyId)?.values() ?? [])].some(since => since > asked),

    forget: () => knownSince.clear(),
  };
}
