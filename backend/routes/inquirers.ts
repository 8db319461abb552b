import type {Inquirer, InquirerMessage} from '../data/records.ts';
import type {Owned} from '../data/rows.ts';
import {updateLinkedChat} from '../rules/inquirerLink.ts';
import {
  anything,
  filledText,
  flag,
  list,
  number,
  object,
  oneOf,
  optional,
  record,
  text,
  type Field,
} from '../web/fields.ts';
import {idParam, newRoutes, pageOf, readBody, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const conversation = object({
  ali_inquirer_id: filledText,
  owner_ali_id: text,
  unread_count: number,
  last_message_content: optional(text),
  inquirer_name: optional(text),
});

const textOrNumber: Field<string> = (value, name) =>
  typeof value === 'number' ? String(value) : text(value, name);

const message = object({
  ali_message_id: textOrNumber,
  type: oneOf('BUYER', 'SELLER'),
  timestamp: textOrNumber,
  name: optional(text),
  content: text,
  content_type: oneOf(
    'text',
    'image',
    'video',
    'file',
    'inquiry',
    'order',
    'catalog',
    'product',
    'recommend',
  ),
  url_list: list(text),
  translated_content: optional(text),
  content_payload: optional(record),
});

const upload = object({
  messages: list(message),
  owner_ali_id: text,
  unread_count: number,
  last_message_content: optional(text),
  fully_sync: optional(flag),
  version: oneOf(2),
});

const DATA_FIELDS: Record<string, keyof Inquirer> = {
  'inquiry.contact.name': 'inquirer_name',
  'inquiry.company.name': 'company',
  'inquiry.contact.email': 'email',
  'inquiry.contact.country': 'country',
  'inquiry.contact.registration_time': 'registered_at',
  'inquiry.contact.buyer_tags': 'tags',
  'inquiry.contact.activity_90_days': 'activity_90_days',
};

const NO_VALUE: Partial<Record<keyof Inquirer, unknown>> = {tags: [], activity_90_days: {}};

/** A message whose time the page gave only in words counts as the oldest. */
const timeOf = ({timestamp}: InquirerMessage) => Number(timestamp) || 0;

/** The mirror of the seller's inbox. */
export function inquirerRoutes({state, guards}: Services) {
  const routes = newRoutes();

  const find = (userId: string, aliId: string, ownerAliId: string) =>
    state.inquirers.find(
      row => row.user_id === userId && row.ali_inquirer_id === aliId && row.owner_ali_id === ownerAliId,
    );

  function ownInquirer(c: Call): Owned<Inquirer> {
    const inquirer = state.inquirers.get(idParam(c));
    return inquirer?.user_id === c.var.user.user_id ? inquirer : refuse(404, '询盘人不存在');
  }

  /** Creates the inquirer or brings him up to date. */
  function store(userId: string, news: ReturnType<typeof conversation>): Owned<Inquirer> {
    const {ali_inquirer_id, owner_ali_id, last_message_content, inquirer_name} = news;
    const inquirer =
      find(userId, ali_inquirer_id, owner_ali_id) ??
      state.inquirers.insert({user_id: userId, ali_inquirer_id, owner_ali_id});
    if (last_message_content !== undefined) inquirer.last_message = {content: last_message_content};
    if (inquirer_name && inquirer_name !== inquirer.inquirer_name) {
      inquirer.inquirer_name = inquirer_name;
      updateLinkedChat(state, inquirer);
    }
    return inquirer;
  }

  function show(row: Owned<Inquirer>): Inquirer {
    const {user_id: _owner, ...inquirer} = row;
    return inquirer;
  }

  routes.get('/inquirers', guards.signedIn, c => {
    const ownerAliId = c.req.query('ownerAliId');
    const rows = state.inquirers.filter(
      row => row.user_id === c.var.user.user_id && (!ownerAliId || row.owner_ali_id === ownerAliId),
    );
    return c.json(pageOf(c, rows, 50, show));
  });

  // The id of a conversation may hold slashes.
  routes.get('/inquirers/ali/:aliId{.+}', guards.signedIn, c => {
    const inquirer = find(c.var.user.user_id, c.req.param('aliId'), c.req.query('owner_ali_id') ?? '');
    if (!inquirer) return refuse(404, '询盘人不存在');
    return c.json({data: {inquirer_id: inquirer.id}});
  });

  routes.get('/inquirers/:id', guards.signedIn, c => c.json({data: show(ownInquirer(c))}));

  routes.get('/inquirers/:id/messages', guards.signedIn, c => {
    const rows = state.inquirerMessages
      .group(ownInquirer(c).id)
      .toSorted((a, b) => timeOf(b) - timeOf(a) || b.id - a.id);
    return c.json(pageOf(c, rows, 10, (row: InquirerMessage) => row));
  });

  routes.post('/inquirers', guards.signedIn, async c => {
    const inquirer = store(c.var.user.user_id, await readBody(c, conversation));
    return c.json({data: show(inquirer)});
  });

  routes.post('/inquirers/sessions/batch', guards.signedIn, async c => {
    const {sessions} = await readBody(c, object({sessions: list(conversation)}));
    const ids = sessions.map(session => store(c.var.user.user_id, session).id);
    return c.json({data: {ids}});
  });

  routes.post('/inquirers/:id/data/batch', guards.signedIn, async c => {
    const inquirer = ownInquirer(c);
    const entry = object({key: text, value: anything, ref: text});
    const {items} = await readBody(c, object({items: list(entry)}));
    for (const {key, value} of items) {
      const field = DATA_FIELDS[key];
      if (field) Object.assign(inquirer, {[field]: value ?? NO_VALUE[field] ?? ''});
    }
    updateLinkedChat(state, inquirer);
    return c.json({data: {updated: items.length}});
  });

  // Whole conversations come again and again; a message that is known is brought up to date.
  routes.post('/inquirers/ali/:aliId{.+}/messages', guards.signedIn, async c => {
    const {messages, fully_sync, ...news} = await readBody(c, upload);
    const inquirer = store(c.var.user.user_id, {
      ...news,
      ali_inquirer_id: c.req.param('aliId'),
      inquirer_name: undefined,
    });
    if (fully_sync !== undefined) inquirer.fully_sync = fully_sync;
    const known = new Map(state.inquirerMessages.group(inquirer.id).map(row => [row.ali_message_id, row]));
    for (const fields of messages) {
      const values = {...fields, content_payload: fields.content_payload ?? null};
      const old = known.get(values.ali_message_id);
      if (old) Object.assign(old, values);
      else
        known.set(
          values.ali_message_id,
          state.inquirerMessages.insert({...values, inquirer_id: inquirer.id}),
        );
    }
    return c.json({data: {inquirer_id: inquirer.id}});
  });

  return routes;
}
