import {
  addFile,
  expectQuietReturn,
  expectSeenAfterReturn,
  renameChat,
  unbindMailbox,
  writeMessage,
  type ChangeElsewhere,
} from '../elsewhere.ts';
import {test} from '../phone.ts';
import {leaveFirstChat, openTab, shown} from '../steps.ts';

async function openChat(page: Parameters<typeof leaveFirstChat>[0]) {
  await leaveFirstChat(page);
  await shown(page, '德国球阀客户挖掘').click();
  await page.getByText(/球阀/).filter({visible: true}).first().waitFor();
}

async function openSecondMailbox(page: Parameters<typeof leaveFirstChat>[0]) {
  await openTab(page, '邮件');
  await page.getByRole('button', {name: '切换邮箱'}).click();
  await page.getByRole('menuitem', {name: 'sales@'}).click();
  await page.getByText('Michael Harding').first().waitFor();
}

const [READ_FILE, OTHER_FILE] = ['美国球阀市场分析.md', 'Rawabi East Water Technologies Est. 背调报告.md'];

async function readFile(page: Parameters<typeof leaveFirstChat>[0]) {
  await openTab(page, '文件');
  await shown(page, READ_FILE).click();
  await shown(page, OTHER_FILE).waitFor({state: 'hidden'});
}

const CHANGES: ChangeElsewhere[] = [
  {name: "a chat's new name", open: leaveFirstChat, change: renameChat, shows: '在电脑上改的名'},
  {name: 'a new file', open: page => openTab(page, '文件'), change: addFile, shows: '在电脑上生成的.md'},
  {
    name: 'the deletion of the open file',
    open: readFile,
    change: ({state}) => state.files.delete(state.files.find(({meta}) => meta.file_name === READ_FILE)!.id),
    shows: OTHER_FILE,
  },
  {name: 'a question in the open chat', open: openChat, change: writeMessage, shows: '在电脑上问的'},
  {
    name: 'the removal of the open mailbox',
    open: openSecondMailbox,
    change: unbindMailbox,
    shows: '该邮箱已解绑',
  },
];

for (const change of CHANGES) {
  test(`${change.name}, made elsewhere, is there on return`, async ({openSignedIn, backend}) => {
    await expectSeenAfterReturn(await openSignedIn(), backend, change);
  });
}

test('a return to an unchanged account asks for little', async ({openSignedIn, backend}) => {
  const page = await openSignedIn();
  await openChat(page);
  await expectQuietReturn(page, backend);
});
