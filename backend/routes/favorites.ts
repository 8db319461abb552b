import {mayRead} from '../rules/access.ts';
import {chatMessageIds, messageSelection} from '../rules/messageGroups.ts';
import {list, number, object} from '../web/fields.ts';
import {idParam, listPage, newRoutes, readBody} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

export function favoriteRoutes({state, guards}: Services) {
  const routes = newRoutes();

  routes.get('/favorite/group', guards.signedIn, c => {
    const rows = state.favoriteGroups.filter(row => row.user_id === c.var.user.user_id).toReversed();
    const {rows: groups, paging} = listPage(c, rows, 100, ({id, name, chat_id}) => ({
      id,
      name,
      meta: {chat_id, type: 'chat'},
    }));
    return c.json({groups, ...paging});
  });

  routes.delete('/favorite/group', guards.signedIn, async c => {
    const {id} = await readBody(c, object({id: number}));
    if (state.favoriteGroups.get(id)?.user_id !== c.var.user.user_id) refuse(404, '收藏不存在');
    state.favoriteGroups.delete(id);
    return c.json({success: true});
  });

  routes.post('/favorite/messages', guards.signedIn, async c => {
    const selection = await readBody(c, messageSelection);
    const group = state.favoriteGroups.insert({
      ...selection,
      user_id: c.var.user.user_id,
      message_ids: chatMessageIds(state, c.var.user, selection),
    });
    return c.json({group: {id: group.id, name: group.name}});
  });

  routes.post('/favorite/files', guards.signedIn, async c => {
    const {file_ids} = await readBody(c, object({file_ids: list(number)}));
    const {user} = c.var;
    const items = file_ids.map(file_id => {
      const file = state.files.get(file_id);
      if (!file || !mayRead(state, user, file)) return refuse(404, '文件不存在');
      const known = state.favoriteFiles.find(row => row.user_id === user.user_id && row.file_id === file_id);
      const {id} = known ?? state.favoriteFiles.insert({user_id: user.user_id, file_id});
      return {id};
    });
    return c.json({items});
  });

  routes.delete('/favorite/files/:id', guards.signedIn, c => {
    const row = state.favoriteFiles.get(idParam(c));
    if (row?.user_id !== c.var.user.user_id) return refuse(404, '收藏不存在');
    state.favoriteFiles.delete(row.id);
    return c.json({success: true});
  });

  return routes;
}
