import {getEnvVar} from '@/core/env';
import {parseServerTime} from '@/core/time';

const DAY_MS = 86_400_000;

const isRegisteredWithinDays = (createdAt: string | null | undefined, days: number): boolean =>
  !!createdAt && Date.now() - parseServerTime(createdAt).getTime() <= days * DAY_MS;

/** A newcomer who has hardly used his points is asked other things than somebody who knows the app. */
export function questionnaireAddress(
  user: {user_id?: string; created_at?: string | null},
  credit: number,
): string {
  const isNew = isRegisteredWithinDays(user.created_at, 3) && credit >= 100;
  const form = getEnvVar(
    isNew ? 'EXPO_PUBLIC_NEW_USER_QUESTIONNAIRE_URL' : 'EXPO_PUBLIC_OLD_USER_QUESTIONNAIRE_URL',
  );
  return `${form}?prefill_user_id=${encodeURIComponent(user.user_id ?? '')}`;
}
