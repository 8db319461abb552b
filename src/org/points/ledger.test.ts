import type {PointsDetailsQuery} from '@/api/organization';
import type {OrgLedgerPage} from '@/api/organizationRecords';
import {createLedger} from './ledger';

function openLedger() {
  const asked: PointsDetailsQuery[] = [];
  let resolve: (page: OrgLedgerPage | null) => void;
  const store = createLedger(query => {
    asked.push(query);
    return new Promise(answer => (resolve = answer));
  });
  store.getState().filter({});
  return {
    asked,
    now: store.getState,
    ids: () => store.getState().rows.map(({id}) => id),
    async answer(ids: number[] | null, total = 0) {
      resolve(ids && {items: ids.map(id => ({id, points_change: -1})), total});
      await Promise.resolve();
    },
  };
}

it('skips the rows that a new movement has pushed onto the next page, and still ends', async () => {
  const {now, ids, answer} = openLedger();
  await answer([4, 3], 4);
  now().loadMore();
  await answer([3, 2], 5);
  now().loadMore();
  await answer([1], 5);
  expect([ids(), now().hasMore]).toEqual([[4, 3, 2, 1], false]);
});

it('keeps everything when a further page fails, and asks for that page again', async () => {
  const {asked, now, ids, answer} = openLedger();
  await answer([4, 3], 4);
  now().loadMore();
  now().loadMore();
  await answer(null);
  expect([ids(), now().total, now().hasMore]).toEqual([[4, 3], 4, true]);
  now().loadMore();
  expect(asked.map(({page}) => page)).toEqual([1, 2, 2]);
});

it('drops the answer to former filters and reads the first page of the newest', async () => {
  const {asked, now, ids, answer} = openLedger();
  await answer([4, 3], 4);
  now().loadMore();
  now().filter({user_id: 'li'});
  now().filter({biz_type: 0});
  await answer([2, 1], 4);
  expect([ids(), now().loading]).toEqual([[4, 3], true]);
  await answer([3], 1);
  expect([ids(), now().total, now().loading]).toEqual([[3], 1, false]);
  expect(asked.slice(2)).toEqual([{page: 1, page_size: 20, biz_type: 0}]);
});

it('puts new movements above what is held, and starts anew where some would be missing', async () => {
  const {now, ids, answer} = openLedger();
  await answer([4, 3], 4);
  void now().readNews();
  await answer([5, 4], 5);
  expect([ids(), now().total, now().hasMore]).toEqual([[5, 4, 3], 5, true]);
  void now().readNews();
  await answer([9, 8], 9);
  expect([ids(), now().total, now().hasMore]).toEqual([[9, 8], 9, true]);
});
