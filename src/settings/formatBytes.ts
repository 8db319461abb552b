const KB = 1024;
const MB = KB * KB;
const GB = MB * KB;

/** The unit is chosen before rounding, so a count just under the next one shows as 1024 of the smaller. */
export function formatBytes(bytes: number | undefined): string {
  if (!bytes || bytes < 0) return '0 B';
  if (bytes < KB) return `${bytes} B`;
  if (bytes < MB) return `${(bytes / KB).toFixed(1)} KB`;
  if (bytes < GB) return `${(bytes / MB).toFixed(2)} MB`;
  return `${(bytes / GB).toFixed(2)} GB`;
}
