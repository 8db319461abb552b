import {formatUtcToLocal, parseServerTime} from '@/core/time';

interface Times {
  created_at?: string;
  updated_at?: string;
}

/** Such as "完成于 3-7 09:05", in local time; nothing when no time is known. */
export function completionLabel({updated_at, created_at}: Times): string | undefined {
  const text = updated_at || created_at;
  if (!text) return undefined;
  const date = parseServerTime(text);
  if (Number.isNaN(date.getTime())) return undefined;
  return `完成于 ${date.getMonth() + 1}-${date.getDate()} ${formatUtcToLocal(text, 'hh:MM')}`;
}
