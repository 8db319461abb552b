import type {ChatMessage} from '../data/records.ts';
import type {MessageGroup} from '../data/rows.ts';
import {newestFirst} from '../data/table.ts';
import {readReport} from '../rules/fileStore.ts';
import {chatMessageIds, messageSelection} from '../rules/messageGroups.ts';
import {idParam, listPage, newRoutes, numberQuery, readBody} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const TRADE_FILE_KEY = /^tendata\/(\d+)$/;

const showGroup = ({id, name, created_at, hash, chat_id}: MessageGroup) => ({
  id,
  name,
  created_at,
  meta: {hash, chat_id},
});

export function sharingRoutes({state, guards}: Services) {
  const routes = newRoutes();

  const sharedMessages = (group: MessageGroup) =>
    group.message_ids.flatMap(id => state.messages.get(id) ?? []);

  routes.post('/sharing/messages', guards.signedIn, async c => {
    const selection = await readBody(c, messageSelection);
    const {user} = c.var;
    const message_ids = chatMessageIds(state, user, selection);
    const group = state.sharings.insert({...selection, user_id: user.user_id, message_ids});
    return c.json({group: showGroup(group)});
  });

  routes.get('/sharing/batch', guards.signedIn, c => {
    const rows = state.sharings
      .filter(row => row.user_id === c.var.user.user_id)
      .toSorted(newestFirst('created_at'));
    const {rows: groups, paging} = listPage(c, rows, 20, showGroup);
    return c.json({groups, ...paging});
  });

  routes.get('/sharing', guards.open, c => {
    const group = state.sharings.find(row => row.hash === c.req.query('hash'));
    if (!group) return c.json({messages: {data: [], has_more: false}});
    const size = numberQuery(c, 'page_size', 20);
    const start = (numberQuery(c, 'page', 1) - 1) * size;
    const messages = sharedMessages(group);
    return c.json({
      group: showGroup(group),
      messages: {data: messages.slice(start, start + size), has_more: start + size < messages.length},
    });
  });

  // Anybody may ask, and keys can be guessed: only what a shared message shows is given out.
  routes.get('/sharing/file/:key{.+}', guards.open, c => {
    const key = c.req.param('key');
    const isShown = (message: ChatMessage) =>
      message.report_key === key ||
      message.message.includes(`](${key})`) ||
      message.actions.some(action => action.includes(`"key":${JSON.stringify(key)}`));
    const tradeFile = state.tradeFiles.get(Number(TRADE_FILE_KEY.exec(key)?.[1]));
    const owner = tradeFile?.user_id ?? state.objects.get(`files/${key}`)?.owner;
    // Anybody can write a link to a key into a message of his own: it counts in the owner's chats alone.
    const isOfOwner = (group: MessageGroup) => state.chats.get(group.chat_id)?.user_id === owner;
    if (!state.sharings.all().some(group => isOfOwner(group) && sharedMessages(group).some(isShown))) {
      return refuse(404, '文件不存在或已取消分享');
    }
    if (tradeFile) {
      const {id: _id, user_id: _owner, ...tendata} = tradeFile;
      return c.json({content: '', meta: {type: 'tendata', file_name: tendata.query_company_name}, tendata});
    }
    const content = readReport(state, key) ?? refuse(404, '文件不存在或已取消分享');
    const file = state.files.find(row => row.key === key);
    return c.json({content, meta: {type: 'report', file_name: file?.meta.file_name ?? '报告.md'}});
  });

  routes.delete('/sharing/:id', guards.signedIn, c => {
    const group = state.sharings.get(idParam(c));
    if (group?.user_id !== c.var.user.user_id) return refuse(404, '分享不存在');
    state.sharings.delete(group.id);
    return c.json({success: true});
  });

  return routes;
}
