import {button, questionField, shown} from '../steps.ts';
import {expectHonestList, type ListOnScreen} from '../unreadLists.ts';
import {expect, test} from '../web.ts';

interface ListAtDesk extends ListOnScreen {
  path: string;
}

const there = () => Promise.resolve();

const LISTS: ListAtDesk[] = [
  {
    name: 'chats',
    path: '/chat',
    request: 'GET /chats',
    open: there,
    nothing: '未找到匹配的对话',
    row: '德国球阀客户挖掘',
  },
  {
    name: 'files',
    path: '/file',
    request: 'GET /files',
    open: there,
    nothing: '暂未生成过任何文件',
    row: /背调报告/,
  },
  {
    name: "a chat's messages",
    path: '/chat',
    request: 'GET /chats/:id/messages',
    async open(page) {
      // An open chat comes back by itself.
      const row = shown(page, '德国球阀客户挖掘').first();
      await row.or(shown(page, '加载失败')).first().waitFor();
      if (await row.isVisible()) await row.click();
    },
    nothing: /今天可以帮你做点什么/,
    row: /球阀/,
  },
];

for (const {path, ...list} of LISTS) {
  test(`${list.name}: nobody is told that there is nothing before that is known`, async ({
    openSignedIn,
    backend,
  }) => {
    const page = await openSignedIn(path);
    await expect(path === '/chat' ? questionField(page) : button(page, '文件').first()).toBeVisible();
    await expectHonestList(page, backend, list);
  });
}
