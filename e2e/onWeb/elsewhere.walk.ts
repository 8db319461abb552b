import {
  addColleague,
  addFile,
  deleteChat,
  expectQuietReturn,
  expectSeenAfterReturn,
  renameChat,
  renameTag,
  spendAsColleague,
  writeMessage,
  type ChangeElsewhere,
} from '../elsewhere.ts';
import {shown} from '../steps.ts';
import {test} from '../web.ts';

const row = (page: Parameters<typeof shown>[0]) => shown(page, '德国球阀客户挖掘').first();

const CHANGES: (ChangeElsewhere & {path: string})[] = [
  {
    name: "a chat's new name",
    path: '/chat',
    open: page => row(page).waitFor(),
    change: renameChat,
    shows: '在电脑上改的名',
  },
  {
    name: 'a new file',
    path: '/file',
    open: page =>
      page
        .getByText(/背调报告/)
        .first()
        .waitFor(),
    change: addFile,
    shows: '在电脑上生成的.md',
  },
  {
    name: 'a question in the open chat',
    path: '/chat',
    async open(page) {
      await row(page).click();
      await page.getByText('潜客', {exact: true}).first().waitFor();
    },
    change: writeMessage,
    shows: '在电脑上问的',
  },
  {
    name: 'the deletion of the open chat',
    path: '/chat',
    async open(page) {
      await row(page).click();
      await page.getByTestId('message-list').waitFor();
    },
    change: deleteChat,
    shows: '该对话已被删除',
  },
  {
    name: "a tag's new name",
    path: '/customer',
    open: page => shown(page, '广交会认识').first().waitFor(),
    change: renameTag,
    shows: '在电脑上改的标签',
  },
  {
    name: 'a new colleague',
    path: '/team',
    open: page => shown(page, '陈思齐').waitFor(),
    change: addColleague,
    shows: '新来的同事',
  },
  {
    name: "a colleague's use of points",
    path: '/team/points',
    open: page => shown(page, '陈思齐').first().waitFor(),
    change: spendAsColleague,
    shows: '-1,234',
  },
];

for (const {path, ...change} of CHANGES) {
  test(`${change.name}, made elsewhere, is there on return`, async ({openSignedIn, backend}) => {
    await expectSeenAfterReturn(await openSignedIn(path), backend, change);
  });
}

test('a return to an unchanged account asks for little', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  await row(page).click();
  await expectQuietReturn(page, backend);
});
