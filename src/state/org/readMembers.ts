import {listOrganizationUsers} from '@/api/organization';
import type {OrganizationMemberPage} from '@/api/organizationRecords';
import type {ClientResult} from '@/api/results';

const PAGE_SIZE = 100;

/** All members, page by page. What came before a page that nobody answered is given beside `noAnswer`. */
export async function readMembers(orgId: number): Promise<ClientResult<OrganizationMemberPage>> {
  const first = await listOrganizationUsers(orgId, {page: 1, page_size: PAGE_SIZE});
  const {items = [], total = 0} = first.data ?? {};
  // By id, since a new member moves the others on to the next page.
  const members = new Map(items.map(member => [member.user_id, member]));
  let last = first;
  for (let page = 2; members.size < total && last.data?.items.length; page += 1) {
    last = await listOrganizationUsers(orgId, {page, page_size: PAGE_SIZE});
    for (const member of last.data?.items ?? []) members.set(member.user_id, member);
  }
  if (!first.data) return first;
  return {...first, noAnswer: last.noAnswer, data: {...first.data, items: [...members.values()]}};
}
