import type {PointsDetailsQuery} from '@/api/organization';
import {settle} from '@/testing/testWorkspace';
import {createLedger} from './ledger';

/** A ledger of so many movements, the newest first. */
function openLedger(count: number) {
  const server = {count, isDown: false, asked: [] as PointsDetailsQuery[]};
  const ledger = createLedger(async query => {
    server.asked.push(query);
    const [page, size] = [Number(query.page), Number(query.page_size)];
    const all = Array.from({length: server.count}, (_, at) => ({id: server.count - at, points_change: -1}));
    const found = query.user_id ? all.slice(0, 3) : all;
    await settle();
    if (server.isDown) return null;
    return {items: found.slice((page - 1) * size, page * size), total: found.length};
  });
  ledger.filter({});
  const now = () => ledger.store.getState();
  return {server, ledger, now, held: () => [now().rows.length, now().total, now().hasMore]};
}

it('ends with its last movement, also when some came while 40 were held', async () => {
  const {server, ledger, now, held} = openLedger(40);
  await ledger.readFurther();
  expect(held()).toEqual([40, 40, false]);
  server.count = 45;
  ledger.readNews();
  await settle();
  await settle();
  expect(held()).toEqual([45, 45, false]);
  expect(now().rows.map(({id}) => id)).toEqual(Array.from({length: 45}, (_, at) => 45 - at));
});

it('keeps everything when a further page fails, and asks for that page again', async () => {
  const {server, ledger, now, held} = openLedger(45);
  await ledger.retry();
  server.isDown = true;
  await ledger.readFurther();
  expect([held(), now().further]).toEqual([[20, 45, true], 'lost']);
  server.isDown = false;
  server.asked = [];
  await ledger.retry();
  expect([held(), server.asked.map(({page}) => page)]).toEqual([[40, 45, true], [2]]);
});

it('drops the answer to former filters, whose rows stay until the newest are answered', async () => {
  const {server, ledger, now, held} = openLedger(45);
  await ledger.retry();
  ledger.filter({biz_type: 0});
  ledger.filter({user_id: 'li'});
  expect([now().rows.length, now().phase, now().loading]).toEqual([20, 'unread', true]);
  await ledger.retry();
  expect([held(), now().phase, now().loading]).toEqual([[3, 3, false], 'read', false]);
  expect(server.asked.at(-1)).toEqual({page: 1, page_size: 20, user_id: 'li'});
});
