import {normalizeCompanyKeyContactList} from './keyContacts';

it('reads contacts whatever else the list holds', () => {
  const list = [
    null,
    'Anna',
    ['Anna'],
    {name: ' ', full_name: ''},
    {name: 7},
    {full_name: ' Anna Weiß ', role: 'Einkauf', linkedin: ' ', email_locked: 'true'},
    {name: 'Bo', full_name: 'B.', title: ' ', email: ' b@x.de ', email_status: 'VALID', email_locked: true},
    {name: 'Cy', email_status: 'valid', linkedin: 'https://l.example/cy'},
  ];
  expect(normalizeCompanyKeyContactList(list)).toEqual([
    {name: 'Anna Weiß', title: 'Einkauf', email: '-', email_status: 'unknown', email_locked: false},
    {name: 'Bo', title: '-', email: 'b@x.de', email_status: 'unknown', email_locked: true},
    {
      name: 'Cy',
      title: '-',
      email: '-',
      email_status: 'valid',
      linkedin: 'https://l.example/cy',
      email_locked: false,
    },
  ]);
  expect([undefined, null, {name: 'Anna'}, 'Anna'].flatMap(normalizeCompanyKeyContactList)).toEqual([]);
});
