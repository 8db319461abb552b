import type {Conversation} from '@/state/workspace/types';

/** What a linked chat tells of its inquirer, in the order in which it is shown. */
export const INQUIRER_FIELDS = [
  {key: 'company', label: '公司', member: 'inquirer_company_name'},
  {key: 'country', label: '国家', member: 'inquirer_country'},
  {key: 'email', label: '邮箱', member: 'inquirer_email'},
  {key: 'phone', label: '手机', member: 'inquirer_phone'},
] as const satisfies {key: string; label: string; member: keyof Conversation}[];

export type InquirerField = (typeof INQUIRER_FIELDS)[number];

export const UNNAMED_INQUIRER = '询盘人';

export const isLinked = (chat: Conversation | null | undefined): boolean => Boolean(chat?.ali_inquirer_id);

/** As text, for a phone number may come as a number. The inbox page writes "-" for what it does not know. */
export function inquirerValue(chat: Conversation | null | undefined, {member}: InquirerField): string {
  const value = String(chat?.[member] ?? '').trim();
  return value === '-' ? '' : value;
}

export const backgroundCheckPrompt = ({label}: InquirerField, value: string) =>
  `请对${label}「${value}」进行背调，并给出结论与证据。`;
