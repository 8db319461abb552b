import {openEventStream} from '../answer/connection.ts';
import type {Conversation, ResumeValue} from '../data/records.ts';
import {newestFirst} from '../data/table.ts';
import {endOfChinaDay} from '../data/time.ts';
import {listFilter, mayRead} from '../rules/access.ts';
import {deleteChat, noteLatestMessage, renameChat} from '../rules/chatRecords.ts';
import {feedback} from '../rules/feedback.ts';
import {linkInquirer, unlinkInquirer} from '../rules/inquirerLink.ts';
import {
  anything,
  filledText,
  flag,
  list,
  nullable,
  number,
  object,
  oneOf,
  optional,
  text,
} from '../web/fields.ts';
import {idParam, idsQuery, newRoutes, pageOf, readBody, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const MESSAGES_PER_PAGE = 50;

const resumeValue = object({
  type: oneOf('selection', 'text_input', 'reject'),
  value: anything,
  approval_id: anything,
  remember_today: flag,
  resume_at: text,
});

const quote = object({type: oneOf('company_basic'), id: number, display_name: text});

const question = object({
  message: text,
  lastEventId: text,
  conversationId: number,
  files: list(object({key: text, mime_type: text})),
  resume_value: nullable(resumeValue),
  message_id: nullable(number),
  is_tendata_enabled: flag,
  is_hunter_enabled: flag,
  quotes: list(quote),
});

export function chatRoutes({state, answers, guards}: Services) {
  const routes = newRoutes();

  function readableChat(c: Call): Conversation {
    const chat = state.chats.get(idParam(c));
    return chat && mayRead(state, c.var.user, chat) ? chat : refuse(404, '对话不存在');
  }

  function ownChat(c: Call): Conversation {
    const chat = readableChat(c);
    return chat.user_id === c.var.user.user_id ? chat : refuse(403, '只能操作自己的对话');
  }

  routes.get('/chats', guards.signedIn, c => {
    const rows = state.chats.filter(listFilter(state, c)).toSorted(newestFirst('last_message_created_at'));
    return c.json(pageOf(c, rows, 50, chat => chat));
  });

  routes.post('/chats', guards.signedIn, async c => {
    const {name} = await readBody(c, object({name: optional(text)}));
    const chat = state.chats.insert({user_id: c.var.user.user_id, name: name?.trim() || '新对话'});
    return c.json({data: chat}, 201);
  });

  routes.post('/chats/alibaba', guards.signedIn, async c => {
    const {ali_inquirer_id, name, owner_ali_id} = await readBody(
      c,
      object({ali_inquirer_id: filledText, name: text, owner_ali_id: optional(text)}),
    );
    const {user_id} = c.var.user;
    const inquirer = state.inquirers.find(
      row =>
        row.user_id === user_id &&
        row.ali_inquirer_id === ali_inquirer_id &&
        (!owner_ali_id || row.owner_ali_id === owner_ali_id),
    );
    const chat = state.chats.insert({user_id, name, ali_inquirer_id});
    if (inquirer) linkInquirer(state, chat, inquirer);
    return c.json({data: chat}, 201);
  });

  routes.get('/chats/:id', guards.signedIn, c => c.json({data: readableChat(c)}));

  routes.patch('/chats/:id', guards.signedIn, async c => {
    const chat = ownChat(c);
    renameChat(state, chat, (await readBody(c, object({name: filledText}))).name);
    return c.json({data: chat});
  });

  routes.delete('/chats/:id', guards.signedIn, async c => {
    const chat = ownChat(c);
    await answers.stop(chat.id);
    deleteChat(state, chat);
    return c.json({success: true});
  });

  routes.post('/chats/:id/inquirer', guards.signedIn, async c => {
    const chat = ownChat(c);
    const {inquirer_id} = await readBody(c, object({inquirer_id: number}));
    const inquirer = state.inquirers.get(inquirer_id);
    if (inquirer?.user_id !== chat.user_id) return refuse(404, '询盘人不存在');
    const previous = linkInquirer(state, chat, inquirer);
    return c.json({data: previous ? {existing_rel_chat_id: previous.id} : {}});
  });

  routes.delete('/chats/:id/inquirer', guards.signedIn, c => {
    unlinkInquirer(ownChat(c));
    return c.json({success: true});
  });

  routes.get('/chats/:id/messages', guards.signedIn, c => {
    const chat = readableChat(c);
    const after = Number(c.req.query('last_message_id') ?? 0);
    const groupId = Number(c.req.query('group_id') ?? 0);
    const group = groupId ? state.favoriteGroups.get(groupId) : undefined;
    if (groupId && group?.user_id !== c.var.user.user_id) refuse(404, '收藏不存在');
    const rest = state.messages
      .group(chat.id)
      .filter(message => message.id > after && (!group || group.message_ids.includes(message.id)));
    const data = rest.slice(0, MESSAGES_PER_PAGE);
    return c.json({data, has_more: rest.length > data.length, last_message_id: data.at(-1)?.id ?? after});
  });

  routes.post('/chats/:id/message', guards.signedIn, async c => {
    const chat = ownChat(c);
    const fields = await readBody(c, object({message: filledText, type: oneOf('NOTIFICATION')}));
    const message = state.messages.insert({...fields, chat_id: chat.id});
    noteLatestMessage(chat, message);
    return c.json({data: message});
  });

  routes.delete('/chats/:id/messages', guards.signedIn, c => {
    const chat = ownChat(c);
    for (const id of idsQuery(c, 'message_ids')) {
      if (state.messages.get(id)?.chat_id === chat.id) state.messages.delete(id);
    }
    return c.json({success: true});
  });

  routes.post('/chats/:id/messages', guards.signedIn, async c => {
    // Platform staff may watch an answer come in.
    const isWatching = c.req.query('check') === 'true' && c.var.user.platform.can_view;
    const chat = isWatching ? readableChat(c) : ownChat(c);
    const body = await readBody(c, question);
    const {connection, reply} = openEventStream(c, left => answers.leave(chat.id, left));
    if (c.req.query('check') === 'true') {
      answers.resume(chat, c.req.query('lastEventId') ?? '', connection);
    } else {
      const resume_value = body.resume_value as ResumeValue | null;
      await answers.start(c.var.user, chat, {...body, resume_value}, connection);
    }
    return reply();
  });

  routes.post('/chats/:id/stop', guards.signedIn, async c =>
    c.json({data: {stopped: await answers.stop(ownChat(c).id)}}),
  );

  const contactPolicy = (chat: Conversation) => ({
    data: {
      contacts_auto_approve_before: chat.contacts_auto_approve_before,
      contacts_auto_reject_before: chat.contacts_auto_reject_before,
    },
  });

  routes.put('/chats/:id/contacts-auto-policy', guards.signedIn, async c => {
    const chat = ownChat(c);
    const {policy} = await readBody(c, object({policy: oneOf('approve', 'reject')}));
    chat.contacts_auto_approve_before = policy === 'approve' ? endOfChinaDay() : null;
    chat.contacts_auto_reject_before = policy === 'reject' ? endOfChinaDay() : null;
    return c.json(contactPolicy(chat));
  });

  routes.delete('/chats/:id/contacts-auto-policy', guards.signedIn, c => {
    const chat = ownChat(c);
    chat.contacts_auto_approve_before = null;
    chat.contacts_auto_reject_before = null;
    return c.json(contactPolicy(chat));
  });

  routes.post('/feedbacks/message', guards.signedIn, async c => {
    const {id, type} = await readBody(c, feedback('message_id'));
    const message = state.messages.get(id);
    const chat = message && state.chats.get(message.chat_id);
    if (!message || !chat || !mayRead(state, c.var.user, chat)) return refuse(404, '消息不存在');
    message.feedback_type = type;
    return c.json({success: true});
  });

  return routes;
}
