import {isRecord} from '@/core/readers';

/** Stands for an address that nobody knows. */
const NO_ADDRESS = '-';

export interface CompanyKeyContact {
  name: string;
  title: string;
  email: string;
  email_status: 'valid' | 'invalid' | 'unknown';
  linkedin?: string;
  /** The service withholds the whole address until it is paid for. */
  email_locked: boolean;
}

export const hasAddress = ({email}: CompanyKeyContact): boolean => email !== NO_ADDRESS;

/** Unlocking brings nothing where no address is known. */
export const isForSale = (contact: CompanyKeyContact): boolean => contact.email_locked && hasAddress(contact);

const textOf = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');

const isStatus = (value: unknown): value is CompanyKeyContact['email_status'] =>
  value === 'valid' || value === 'invalid' || value === 'unknown';

/** Null for an entry without a name, and for whatever else the list may hold. */
export function normalizeCompanyKeyContact(entry: unknown): CompanyKeyContact | null {
  if (!isRecord(entry)) return null;
  const name = textOf(entry.name) || textOf(entry.full_name);
  if (!name) return null;
  const linkedin = textOf(entry.linkedin);
  return {
    name,
    title: textOf(entry.title) || textOf(entry.role) || '-',
    email: textOf(entry.email) || NO_ADDRESS,
    email_status: isStatus(entry.email_status) ? entry.email_status : 'unknown',
    ...(linkedin && {linkedin}),
    email_locked: entry.email_locked === true,
  };
}

export const normalizeCompanyKeyContactList = (raw: unknown): CompanyKeyContact[] =>
  Array.isArray(raw)
    ? raw.map(normalizeCompanyKeyContact).filter((contact): contact is CompanyKeyContact => contact !== null)
    : [];
