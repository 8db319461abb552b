import {aNumber, aText, aTextOrNumber, each, needed, orElse, recordOf, rowsOf} from '@/core/readers';
import {checkedResult, member, type ClientResult} from './results';

export type ApprovalDecision = 'approved' | 'rejected';

/** Somebody's application for access. One made through WeChat may have neither address nor number. */
export interface RegistrationApplication {
  id: number | string;
  email?: string | null;
  phone?: string | null;
  user_type?: string;
  organization_name?: string;
  job_title?: string;
  usage_purpose?: string;
  created_at?: string;
  approval_at?: string;
  /** "pending", a decision, "inactivate" or "invited". */
  approval_status: string;
  invitation_code_name?: string;
}

interface RegistrationPage {
  items: RegistrationApplication[];
  /** Over all pages and statuses. */
  total: number;
}

export const REGISTRATIONS_PER_PAGE = 20;

const readApplication = recordOf<RegistrationApplication>({
  id: needed(aTextOrNumber),
  approval_status: orElse(aText, ''),
  ...each(aText, 'email', 'phone', 'user_type', 'organization_name', 'job_title', 'usage_purpose'),
  ...each(aText, 'created_at', 'approval_at', 'invitation_code_name'),
});

const readPage = (body: unknown): RegistrationPage => ({
  items: rowsOf(readApplication, member(body, 'items')),
  total: aNumber(member(body, 'total')) ?? 0,
});

export function listRegistrations(search: {
  page: number;
  email: string;
  phone: string;
}): Promise<ClientResult<RegistrationPage>> {
  const [email, phone] = [search.email.trim(), search.phone.trim()];
  const query = {
    page: search.page,
    limit: REGISTRATIONS_PER_PAGE,
    ...(email && {email}),
    ...(phone && {phone}),
  };
  return checkedResult(
    'listRegistrations',
    {path: '/auth/registrations', query},
    {isValid: Boolean, read: readPage},
  );
}

/** The application as the server has it now; nothing when that can't be said. */
export async function readRegistration({
  id,
  email,
  phone,
}: RegistrationApplication): Promise<RegistrationApplication | undefined> {
  const {data} = await listRegistrations({page: 1, email: email ?? '', phone: phone ?? ''});
  return data?.items.find(application => application.id === id);
}

/** The backend knows an application by its contact, not by its id. */
export function decideRegistration(
  {email, phone}: RegistrationApplication,
  approval_status: ApprovalDecision,
): Promise<ClientResult> {
  return checkedResult('decideRegistration', {
    method: 'POST',
    path: '/auth/registrations/approval',
    body: {email, phone, approval_status},
  });
}
