import type {BackendControls, SeenRequest} from '../backend/server.ts';

export const PEOPLE = [
  {name: 'Anna', title: 'Einkauf', email: 'a***@alpha.de', email_status: 'valid', email_locked: true},
  {name: 'Bo', title: 'Unknown', email: 'bo@alpha.de', email_status: 'unknown', email_locked: false},
  {name: ' ', title: 'CEO', email: 'x@alpha.de'},
];
const TAGS = [
  {id: 1, name: '重点', color: '#ff6b6b', sort_order: 1},
  {id: 2, name: 'A类', color: '', sort_order: 1},
  {id: 3, name: '上海', color: '', sort_order: 1},
  {id: 4, name: '北京', color: '', sort_order: 1},
];

export interface Book {
  companies: Record<string, unknown>[];
  tags: typeof TAGS;
  chatId: number;
}

/** Four companies, two of them from the prospect list 31 of the chat "阀门". */
export function fillBook(backend: BackendControls): Book {
  const user = backend.state.demoUser.user_id;
  const chat = backend.state.chats.insert({user_id: user, name: '阀门', chat_card_id: 31});
  const analysis = {
    blocks: [{type: 'list', title: '关键事实', data: [{label: '主营', value: '球阀', evidence: '官网首页'}]}],
  };
  const found = {
    chat_id: chat.id,
    chat: {id: chat.id, name: '阀门', created_at: '2026-01-03T01:05:00'},
    files: [{id: 7, key: 'u/report.md', meta: {file_name: 'Alpha 背调.md'}}],
    additional_info: JSON.stringify(analysis),
  };
  const mine = {user_id: user, is_read: true};
  const book: Book = {
    companies: [
      {
        ...mine,
        id: 1,
        display_name: 'Alpha',
        priority: ' P1',
        created_at: '2026-01-03T08:00:00',
        chat_card_ids: [31],
        is_read: false,
        country_code: 'DE ',
        domain: 'alpha.de',
        tags: [TAGS[0]],
        key_contact: PEOPLE,
        chats: [found],
      },
      {
        ...mine,
        id: 2,
        display_name: 'Beta',
        priority: 'p1',
        created_at: '2026-01-05T08:00:00',
        chat_card_ids: [31],
        tags: [TAGS[3]],
      },
      {id: 3, display_name: 'Gamma', priority: 'p9', chat_card_ids: [32], country_code: 'USA', is_read: true},
      {
        ...mine,
        id: 4,
        display_name: 'Delta',
        priority: '',
        created_at: '2026-01-09T08:00:00',
        chat_card_ids: [],
      },
    ],
    tags: [...TAGS],
    chatId: chat.id,
  };
  const one = ({path}: SeenRequest) => book.companies.find(({id}) => id === Number(path.split('/')[3]));
  backend.reply('GET /prospect/companies', ({query}) => {
    const data = book.companies.filter(
      ({chat_card_ids: ids}) => !query.chat_card_id || (ids as number[]).includes(Number(query.chat_card_id)),
    );
    return {json: {data, total: data.length}};
  });
  backend.reply('GET /prospect/companies/:id', request => ({json: {data: one(request)}}));
  backend.reply('POST /prospect/companies/:id/read', request => {
    Object.assign(one(request) ?? {}, {is_read: true});
    return {json: {data: {id: one(request)?.id, is_read: true}}};
  });
  backend.reply('GET /prospect/tags', () => ({json: {data: book.tags}}));
  return book;
}
