import type {Page} from '@playwright/test';
import {expect, test} from '../phone.ts';
import {leaveFirstChat} from '../steps.ts';

/** Lets the page get `odd` for every value of every record, but for those by which a walk finds its way. */
const spoilReplies = (page: Page, odd: unknown, lists: 'with holes' | 'no lists') =>
  page.addInitScript(
    ([odd, lists]) => {
      const KEPT =
        /^(id|user_id|code|name|display_name|file_name|url|type|tendata_id|total|page.*|has_more|can_view)$/;
      const ROWS = /^(data|items|groups|packages)$/;
      const spoil = (value: unknown, name: string): unknown => {
        if (Array.isArray(value)) {
          if (lists === 'no lists' && !ROWS.test(name)) return odd;
          return [null, odd, ...value.map(entry => spoil(entry, name))];
        }
        if (typeof value !== 'object' || value === null) return KEPT.test(name) ? value : odd;
        return Object.fromEntries(Object.entries(value).map(([key, member]) => [key, spoil(member, key)]));
      };
      const realFetch = window.fetch;
      window.fetch = async (address, options) => {
        const reply = await realFetch(address, options);
        const isRead = (options?.method ?? 'GET') === 'GET' && reply.ok;
        if (!isRead || !reply.headers.get('Content-Type')?.includes('json')) return reply;
        const body = await reply.json();
        // An account without a number is stopped at the door.
        return Response.json({...(spoil(body, '') as object), phone: body.phone});
      };
    },
    [odd, lists] as const,
  );

for (const [odd, lists] of [
  [{odd: []}, 'with holes'],
  [7, 'no lists'],
] as const) {
  test(`no screen falls for ${JSON.stringify(odd)} as every value, ${lists}`, async ({
    page,
    openSignedIn,
    backend,
  }) => {
    await spoilReplies(page, odd, lists);
    await openSignedIn();
    const {chats, files, demoUser} = backend.state;
    const isOwn = ({user_id}: {user_id: string}) => user_id === demoUser.user_id;
    const visit = async (name: string, landmark: string | RegExp) => {
      await page.getByText(name).filter({visible: true}).first().click();
      await expect(page.getByText(landmark).filter({visible: true}).first()).toBeVisible();
      await expect(page.getByText(/页面出错了|这条消息无法显示/)).toHaveCount(0);
      await page.getByRole('button', {name: '返回'}).click();
    };

    await leaveFirstChat(page);
    await visit(chats.all().findLast(isOwn)!.name, '（以上内容由AI生成）');
    await page.getByRole('tab', {name: '文件'}).click();
    await visit(
      files
        .all()
        .find(file => isOwn(file) && file.meta.type === 'tendata')!
        .meta.file_name.split('.')[0]!,
      /联系人|贸易/,
    );
    await page.getByRole('tab', {name: '潜客'}).click();
    await page.getByText('详情', {exact: true}).first().click();
    await visit('详情信息', '公司概况');
    await page.getByRole('tab', {name: '我的'}).click();
    await expect(page.getByText(/页面出错了/)).toHaveCount(0);
  });
}
