const KB = 1024;
const MB = KB * KB;
const GB = KB * MB;

/** The unit is chosen before rounding, so a count just under the next one shows as 1024 of the smaller. */
export function formatBytes(count?: number): string {
  if (!count || count < 0) return '0 B';
  if (count < KB) return `${count} B`;
  if (count < MB) return `${(count / KB).toFixed(1)} KB`;
  return count < GB ? `${(count / MB).toFixed(2)} MB` : `${(count / GB).toFixed(2)} GB`;
}

export function formatSpeed(bytesPerSecond?: number): string {
  if (!bytesPerSecond || bytesPerSecond < 0) return '0 B/s';
  if (bytesPerSecond < KB) return `${Math.round(bytesPerSecond)} B/s`;
  if (bytesPerSecond < MB) return `${(bytesPerSecond / KB).toFixed(1)} KB/s`;
  return `${(bytesPerSecond / MB).toFixed(2)} MB/s`;
}
