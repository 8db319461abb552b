import {formatShortTimestamp} from '@/core/time';

interface Times {
  created_at?: string;
  updated_at?: string;
}

/** Such as "完成于 3-7 09:05", in local time; nothing when no time is known. */
export function completionLabel({updated_at, created_at}: Times): string | undefined {
  const time = formatShortTimestamp(updated_at || created_at);
  return time && `完成于 ${time}`;
}
