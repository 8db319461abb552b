import {recordsByOwner} from './tradeOwners';

it('names no company for a record that two of the compared have, or that nothing tells apart', () => {
  const [own, shared, bare] = [{id: 'own'}, {id: 'shared'}, {product: 'valve'}];
  const book = [
    {id: 1, display_name: 'Acme', trade_record: [own, shared]},
    {id: 2, display_name: 'Nordwind', trade_record: [shared, {product: 'pump'}]},
  ];
  const actions = book.map(company_basic => JSON.stringify({index: 0, type: 'company_basic', company_basic}));
  expect(recordsByOwner([own, shared, bare], {actions}, book)).toEqual([
    {owner: 'Acme', rows: [own]},
    {owner: '', rows: [shared, bare]},
  ]);
});
