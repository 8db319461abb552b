import File from 'lucide-react-native/icons/file';
import FileText from 'lucide-react-native/icons/file-text';
import Image from 'lucide-react-native/icons/image';
import {MAIL_BLUE, MAIL_GREY, MAIL_RED} from '../mailColors';

export const extensionOf = (filename?: string) =>
  filename?.includes('.') ? filename.slice(filename.lastIndexOf('.') + 1).toUpperCase() : '';

export function getFileIconAndColor(contentType?: string, filename?: string) {
  const extension = extensionOf(filename);
  if (contentType?.startsWith('image/')) return {Icon: Image, color: MAIL_BLUE};
  if (contentType?.includes('text') || extension === 'TXT' || extension === 'MD')
    return {Icon: FileText, color: '#10b981'};
  if (contentType?.includes('pdf') || extension === 'PDF') return {Icon: FileText, color: MAIL_RED};
  return {Icon: File, color: MAIL_GREY};
}

const UNITS = ['B', 'KB', 'MB', 'GB'];

export function sizeLabel(bytes?: number): string {
  if (typeof bytes !== 'number' || bytes < 0) return '';
  let step = 0;
  while (step < UNITS.length - 1 && bytes >= 1024 ** (step + 1)) step++;
  return `${Math.round((bytes / 1024 ** step) * 100) / 100} ${UNITS[step]}`;
}
