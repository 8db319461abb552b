import type {FileItem} from '../data/records.ts';
import {newestFirst} from '../data/table.ts';
import {DOCX, markdownToDocx} from '../documents/docx.ts';
import {markdownToPdf} from '../documents/pdf.ts';
import {listFilter, mayRead} from '../rules/access.ts';
import {feedback} from '../rules/feedback.ts';
import {filledText, object, text} from '../web/fields.ts';
import {idParam, newRoutes, pageOf, readBody, type Call} from '../web/http.ts';
import {refuse} from '../web/refusal.ts';
import type {Services} from '../web/services.ts';

const conversion = object({markdown: text, filename: filledText});

export function fileRoutes({state, guards}: Services) {
  const routes = newRoutes();

  routes.get('/files', guards.signedIn, c => {
    const favorites = new Map(
      state.favoriteFiles.filter(row => row.user_id === c.var.user.user_id).map(row => [row.file_id, row.id]),
    );
    const isWanted = listFilter(state, c);
    const favoritesOnly = c.req.query('favorite_only') === 'true';
    const rows = state.files
      .filter(file => isWanted(file) && (!favoritesOnly || favorites.has(file.id)))
      .toSorted(newestFirst('updated_at'));
    const storage = `${new URL(c.req.url).origin}/storage/v1/object/public/files/`;
    const show = (file: (typeof rows)[number]): FileItem => ({
      ...file,
      url: storage + (file.key || `tendata/${file.meta.tendata_id}`),
      favorite_item_id: favorites.get(file.id),
    });
    return c.json(pageOf(c, rows, 20, show));
  });

  routes.delete('/files/:id', guards.signedIn, c => {
    const file = state.files.get(idParam(c));
    if (file?.user_id !== c.var.user.user_id) return refuse(404, '文件不存在');
    state.files.delete(file.id);
    state.favoriteFiles.deleteWhere(row => row.file_id === file.id);
    if (file.key) state.objects.delete(`files/${file.key}`);
    return c.json({success: true});
  });

  routes.get('/tendata/:id', guards.signedIn, c => {
    const file = state.tradeFiles.get(idParam(c));
    if (!file || !mayRead(state, c.var.user, file)) return refuse(404, '贸易数据不存在');
    const {id: _id, user_id: _owner, ...shown} = file;
    return c.json({data: shown});
  });

  async function convert(
    c: Call,
    extension: string,
    mimeType: string,
    make: (markdown: string) => Uint8Array,
  ) {
    const {markdown, filename} = await readBody(c, conversion);
    const contentBase64 = Buffer.from(make(markdown)).toString('base64');
    const name = filename.replace(/\.(md|markdown|pdf|docx)$/i, '');
    return c.json({data: {contentBase64, filename: `${name}.${extension}`, mimeType}});
  }

  routes.post('/files/md-to-pdf', guards.direct, c => convert(c, 'pdf', 'application/pdf', markdownToPdf));
  routes.post('/files/md-to-docx', guards.direct, c => convert(c, 'docx', DOCX, markdownToDocx));

  routes.post('/feedbacks/file', guards.signedIn, async c => {
    const {id, type} = await readBody(c, feedback('file_id'));
    const file = state.files.get(id);
    if (!file || !mayRead(state, c.var.user, file)) return refuse(404, '文件不存在');
    file.feedback_type = type;
    return c.json({success: true});
  });

  return routes;
}
