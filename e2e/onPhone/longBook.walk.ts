import type {BackendControls, SeenRequest} from '../../backend/server.ts';
import {expect, test} from '../phone.ts';

test.use({seed: 'empty'});

const companiesOf = (pages: (page: number) => boolean) => (request: SeenRequest) =>
  request.path === '/prospect/companies' && pages(Number(request.query.page));

/** The older half, which stands on the later pages, matches best. */
function fill({state}: BackendControls, count: number) {
  for (let place = 1; place <= count; place++) {
    state.companies.insert({
      user_id: state.demoUser.user_id,
      display_name: `Ventile ${place}`,
      priority: place <= count / 2 ? 'p1' : 'p2',
      created_at: new Date(Date.UTC(2026, 0, 1, place)).toISOString().slice(0, -1),
    });
  }
}

test('a long book shows its first page at once, what comes later moves nothing that is read, and a change elsewhere is learnt', async ({
  backend,
  openSignedIn,
}) => {
  fill(backend, 600);
  const rest = backend.hold(companiesOf(page => page > 1));
  const page = await openSignedIn();
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByRole('tab', {name: '潜客'}).click();
  const row = page.getByText('Ventile 580', {exact: true});
  await expect(page.getByText('Ventile 600', {exact: true})).toBeVisible();
  await page.getByText('Ventile 600', {exact: true}).hover();
  while (!(await row.isVisible())) await page.mouse.wheel(0, 500);
  await row.scrollIntoViewIfNeeded();
  await page.waitForTimeout(300);
  const before = await row.boundingBox();

  rest.release();
  await backend.waitForRequest(
    companiesOf(number => number === 12),
    {since: 0},
  );
  await page.waitForTimeout(1000);
  await expect.poll(() => row.boundingBox()).toEqual(before);
  const best = page.getByText('Ventile 300', {exact: true});
  while (!(await best.isVisible())) await page.mouse.wheel(0, -8000);
  expect(backend.requestsTo(companiesOf(() => true)).length).toBeLessThan(20);

  // On the seventh page.
  backend.state.companies.find(({display_name: name}) => name === 'Ventile 300')!.display_name = 'Anders';
  await page.getByRole('tab', {name: '潜客'}).click();
  await expect(page.getByText('Anders', {exact: true})).toBeVisible({timeout: 15_000});
});

test('a book that cannot be read says so, and heals', async ({backend, openSignedIn}) => {
  fill(backend, 3);
  const failure = backend.fail('GET /prospect/companies', {status: 403, json: {error: '没有权限'}});
  const page = await openSignedIn();
  await page.getByRole('button', {name: '返回'}).click();
  await page.getByRole('tab', {name: '潜客'}).click();
  await expect(page.getByText('加载失败')).toBeVisible();
  await expect(page.getByText('暂时还没发现潜客')).toBeHidden();
  failure.remove();
  await page.getByText('重试').click();
  await expect(page.getByText('Ventile 3')).toBeVisible();
});
