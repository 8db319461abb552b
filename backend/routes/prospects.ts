import type {KeyContact, ProspectCompany, ProspectTag} from '../data/records.ts';
import {newestFirst} from '../data/table.ts';
import {xlsx, XLSX} from '../documents/xlsx.ts';
import {listFilter, mayRead} from '../rules/access.ts';
import {bookPoints, spendablePoints} from '../rules/points.ts';
import {filledText, list, number, object} from '../web/fields.ts';
import {
  attachment,
  bytesBody,
  idParam,
  idsQuery,
  listPage,
  newRoutes,
  readBody,
  type Call,
} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const UNLOCK_POINTS = 50;

const tagFields = object({name: filledText, sort_order: number});

/** "m***@nordwind.example" */
function maskEmail(email: string): string {
  return email.replace(/^(.)[^@]*/, '$1***');
}

const showContact = (contact: KeyContact): KeyContact =>
  contact.email_locked ? {...contact, email: maskEmail(contact.email)} : contact;

const showCompany = (company: ProspectCompany): ProspectCompany => ({
  ...company,
  key_contact: company.key_contact.map(showContact),
});

export function prospectRoutes({state, guards}: Services) {
  const routes = newRoutes();

  function readableCompany(c: Call, id = idParam(c)): ProspectCompany {
    const company = state.companies.get(id);
    return company && mayRead(state, c.var.user, company) ? company : refuse(404, '公司不存在');
  }

  function ownCompany(c: Call, id = idParam(c)): ProspectCompany {
    const company = readableCompany(c, id);
    return company.user_id === c.var.user.user_id ? company : refuse(403, '只能修改自己的潜客');
  }

  const isUsable = (c: Call, tag: ProspectTag) =>
    !tag.is_deleted && (tag.color !== '' || tag.user_id === c.var.user.user_id);

  function usableTags(c: Call, ids: number[]): ProspectTag[] {
    return ids.map(id => {
      const tag = state.tags.get(id);
      return tag && isUsable(c, tag) ? tag : refuse(404, '标签不存在');
    });
  }

  function givenTag(c: Call): ProspectTag {
    const [tag] = usableTags(c, [idParam(c)]);
    return tag ?? refuse(404, '标签不存在');
  }

  function ownTag(c: Call): ProspectTag {
    const tag = givenTag(c);
    return tag.color === '' ? tag : refuse(403, '系统标签不能删除');
  }

  routes.get('/prospect/companies', guards.signedIn, c => {
    const isWanted = listFilter(state, c);
    const cardId = Number(c.req.query('chat_card_id') ?? 0);
    const rows = state.companies
      .filter(company => isWanted(company) && (!cardId || company.chat_card_ids.includes(cardId)))
      .toSorted(newestFirst('created_at'));
    const {rows: data, paging} = listPage(c, rows, 50, showCompany);
    return c.json({data, ...paging});
  });

  routes.get('/prospect/companies/export', guards.direct, c => {
    const companies = idsQuery(c, 'company_basic_ids').map(id => showCompany(readableCompany(c, id)));
    const rows = companies.map(company => [
      company.display_name,
      company.country_code,
      company.location,
      company.industry,
      company.domain,
      company.phone,
      company.key_contact.map(person => `${person.name}（${person.title}） ${person.email}`).join('\n'),
      company.tags.map(tag => tag.name).join('、'),
    ]);
    const head = ['公司名称', '国家', '所在地', '行业', '网站', '电话', '关键联系人', '标签'];
    return c.body(bytesBody(xlsx('客户', [head, ...rows])), 200, attachment('客户.xlsx', XLSX));
  });

  routes.get('/prospect/companies/:id', guards.signedIn, c =>
    c.json({data: showCompany(readableCompany(c))}),
  );

  routes.post('/prospect/companies/:id/read', guards.signedIn, c => {
    const company = readableCompany(c);
    if (company.user_id === c.var.user.user_id) company.is_read = true;
    return c.json({data: {id: company.id, is_read: true}});
  });

  routes.post('/prospect/companies/:id/unlock-contacts', guards.signedIn, c => {
    const company = ownCompany(c);
    const locked = company.key_contact.filter(contact => contact.email_locked);
    if (locked.length > 0) {
      if (spendablePoints(state, c.var.user) < UNLOCK_POINTS) refuse(402, '小鱼干余额不足，请充值后重试');
      bookPoints(state, c.var.user, `解锁关键联系人：${company.display_name}`, [
        {title: '解锁关键联系人邮箱', points: -UNLOCK_POINTS},
      ]);
      for (const contact of locked) contact.email_locked = false;
    }
    return c.json({data: {id: company.id}});
  });

  routes.put('/prospect/companies/:id/tags', guards.signedIn, async c => {
    const company = ownCompany(c);
    const {company_tag_ids} = await readBody(c, object({company_tag_ids: list(number)}));
    company.tags = usableTags(c, [...new Set(company_tag_ids)]);
    return c.json({data: {tags: company.tags}});
  });

  routes.post('/prospect/companies/batch/tags', guards.signedIn, async c => {
    const body = await readBody(c, object({company_basic_ids: list(number), company_tag_ids: list(number)}));
    const companies = body.company_basic_ids.map(id => ownCompany(c, id));
    const tags = usableTags(c, body.company_tag_ids);
    let created_count = 0;
    for (const company of companies) {
      const added = tags.filter(tag => !company.tags.includes(tag));
      company.tags = [...company.tags, ...added];
      created_count += added.length;
    }
    return c.json({data: {created_count}});
  });

  routes.get('/prospect/tags', guards.signedIn, c => {
    // An administrator filters his members' companies by their tags, but gives and changes only his own.
    const isListed = (tag: ProspectTag) =>
      isUsable(c, tag) || (!tag.is_deleted && mayRead(state, c.var.user, tag));
    const tags = state.tags.filter(isListed).toSorted((a, b) => a.sort_order - b.sort_order);
    return c.json({data: tags});
  });

  async function tagValues(c: Call, self?: ProspectTag) {
    const fields = await readBody(c, tagFields);
    const isTaken = state.tags.find(tag => tag !== self && isUsable(c, tag) && tag.name === fields.name);
    return isTaken ? refuse(409, '标签名称已存在') : fields;
  }

  routes.post('/prospect/tags', guards.signedIn, async c => {
    const tag = state.tags.insert({...(await tagValues(c)), user_id: c.var.user.user_id});
    return c.json({data: tag}, 201);
  });

  routes.put('/prospect/tags/:id', guards.signedIn, async c => {
    const tag = givenTag(c);
    return c.json({data: Object.assign(tag, await tagValues(c, tag))});
  });

  routes.delete('/prospect/tags/:id', guards.signedIn, c => {
    const tag = ownTag(c);
    tag.is_deleted = true;
    for (const company of state.companies.group(tag.user_id)) {
      if (company.tags.includes(tag)) company.tags = company.tags.filter(other => other !== tag);
    }
    return c.json({success: true});
  });

  return routes;
}
