import {DEMO_CONVERSATIONS, demoInbox} from '../../backend/demo/inbox.ts';
import {text} from '../../backend/inbox/contents.ts';
import type {SessionDetail} from '../../src/onetalk/protocol.ts';
import {expect, test} from './alone.ts';
import type {ScriptedPage} from './scriptedPage.ts';
import type {InboxUse} from './standIn.ts';
import {ANNA, BOB, CARL, DORA, EMIL, GROUND, GROUP, KIM, talk} from './ground.ts';

const textsOf = (detail?: SessionDetail | null) => detail?.messages.map(message => message.content);
const cidsOf = (rows: {cid: string | null}[]) => rows.map(row => row.cid);

/** Of the other page nobody can say how much a call meets: it gives each stretch in pieces. */
const countsOnUsualPage = () => test.skip((test.info().project.use as InboxUse).inboxPage === 'piecemeal');

/** What may come behind the first messages has come by then: the rest, translations, cards. */
const ALL_OF_IT_MS = 3000;

/** Opens a conversation, and gives it as it stands once all of it has come. */
async function openWhole(inbox: ScriptedPage, cid: string): Promise<SessionDetail> {
  await inbox.call('loadSessionDetail', {ali_inquirer_id: cid});
  await inbox.pass(ALL_OF_IT_MS);
  return (await inbox.call('readOpenSession'))!;
}

const PICTURE = 'http://localhost:5002/inbox-files/ball.svg';
const JPEG = {imageFile: 'data:image/jpeg;base64,/9j/4AAQ'};

test.describe('calls', () => {
  test('end in one result each, a failure as its error record', async ({openInbox, page}) => {
    const inbox = await openInbox({options: {opensFirst: false}});
    const cases: [method: string | undefined, params: unknown, code: string | number, message: string][] = [
      ['checkLogin', undefined, 'INVALID_METHOD', 'checkLogin'],
      ['toString', undefined, 'INVALID_METHOD', 'toString'],
      [undefined, undefined, 'INVALID_METHOD', 'undefined'],
      ['loadSessionDetail', {}, 'UNKNOWN', 'INVALID_PARAMS'],
      ['getCustomerDetailInfo', undefined, 'DOM_NOT_READY', 'Selected session not found'],
      ['uploadImageFromComputer', {}, 400, 'Image file not provided'],
      ['uploadImageFromComputer', {imageFile: '%%'}, 400, 'Failed to convert image data'],
      ['uploadImageFromComputer', {imageFile: 7}, 400, 'Unsupported image file type'],
    ];
    for (const [method, params, code, message] of cases) {
      expect(await inbox.errorOf(method, params)).toEqual({code, message});
    }
    expect(await inbox.answerTo('sendMessage', {message: ''})).toEqual({
      id: 'call-9',
      type: 'RESULT',
      ok: true,
    });
    expect(await page.evaluate(`[OneTalkReceive('{'), OneTalkReceive({type: 'EVENT'})]`)).toEqual([
      false,
      true,
    ]);
    expect(await inbox.posted('RESULT')).toHaveLength(9);
  });

  test('come through a desktop bridge that appears late, once despite three injections', async ({
    openInbox,
    page,
  }) => {
    const inbox = await openInbox();
    await page.evaluate('delete window.ReactNativeWebView');
    await inbox.runtime();
    await inbox.runtime();
    await page.evaluate(`window.listeners = new Set(); window.desktopShellAPI = {
      sendToHost: (channel, text) => posted.push({...JSON.parse(text), channel}),
      onHostMessage: listener => (listeners.add(listener), () => listeners.delete(listener))}`);
    await inbox.pass(500);
    await inbox.runtime();
    await page.evaluate(`for (const text of ['ping', '{', '{"id":"d","type":"CALL","method":"hasTransferHistoryNotice"}'])
      listeners.forEach(listener => listener({}, text))`);

    expect(await inbox.posted('RESULT')).toEqual([
      {id: 'd', type: 'RESULT', ok: true, result: false, channel: 'webview-postMessage'},
    ]);
  });
});

test.describe('the list', () => {
  for (const variant of [undefined, 'frame', 'sizer'] as const) {
    test(`is read and moved (${variant ?? 'usual'})`, async ({openInbox}) => {
      countsOnUsualPage();
      const inbox = await openInbox({options: {variant}});
      const rows = await inbox.call('loadSessionList');
      expect(rows).toHaveLength(20);
      expect(rows[0]).toEqual({
        cid: ANNA,
        id: '77',
        name: 'Anna',
        lastMsgId: 'anna-45',
        ownerAliId: 's1',
        unreadCount: 0,
        lastMessageContent: 'Anna 45',
        contactTime: expect.stringMatching(/\d/),
        modifyTime: expect.stringMatching(/^\d+$/),
        countryStyle: 'country-flag icbu-icon-flag-medium icbu-icon-flag-de',
        levelTagIcon: `${inbox.origin('inbox')}/img/l2.png`,
        tagList: [{text: '重点', backgroundColor: 'rgb(255, 102, 0)'}],
        messages: [],
      });
      expect(rows.slice(6, 10)).toMatchObject([
        {name: '', countryStyle: '', tagList: []},
        {unreadCount: 100},
        {cid: null},
        {unreadCount: 0, lastMessageContent: ''},
      ]);

      expect(cidsOf(await inbox.call('scrollLoadSessionList', {ali_inquirer_id: 'c20'})).at(-1)).toBe('c35');
      expect(cidsOf(await inbox.call('scrollLoadSessionListTop'))[0]).toBe(ANNA);
      expect(cidsOf(await inbox.call('scrollLoadSessionList', 'c35'))).toContain('c36');
      expect(cidsOf(await inbox.call('scrollLoadSessionListPrev')).at(-1)).toBe('c39');
    });
  }

  test('may be missing, or its scroller, and no error names a buyer', async ({openInbox}) => {
    const inbox = await openInbox({options: {hide: ['scroller']}});
    await inbox.bootstrap();
    // Without a row the list may be yet to come.
    await inbox.pass(10_000);
    expect(await inbox.call('loadSessionDetail', 'c99')).toBeNull();
    const errors = (await inbox.posted('CONSOLE_LOG')).filter(({level}) => level === 'error');
    expect(errors.map(({message}) => message)).toEqual([
      '[OneTalk][getSessionListScrollContainer] not found: a scrolling child of #main-auto-sizer',
    ]);

    await inbox.set({hide: ['list']});
    expect(await inbox.errorOf('scrollLoadSessionListTop')).toMatchObject({code: 'LIST_NOT_READY'});
    expect(await inbox.errorOf('scrollLoadHistory', BOB)).toMatchObject({code: 'LIST_NOT_READY'});
  });

  test('is searched first where a row was last drawn, then at the top', async ({openInbox}) => {
    const inbox = await openInbox();
    const msToOpen = async (cid: string) => {
      const start = await inbox.now();
      expect((await inbox.call('loadSessionDetail', cid))?.cid).toBe(cid);
      return (await inbox.now()) - start;
    };
    await msToOpen('c290');
    await msToOpen('c260');
    // A search goes on for many seconds.
    expect(await msToOpen('c290')).toBeLessThan(1200);
    await inbox.receive('c260', 'Hello again');
    expect(await msToOpen('c260')).toBeLessThan(1200);
  });

  test('is searched as far as the page is slow to fetch', async ({openInbox}) => {
    const inbox = await openInbox({rows: 90, options: {fetch: 12_000}});
    const open = async (cid: string) => {
      for (;;) {
        const {ok, result, error} = await inbox.answerTo('loadSessionDetail', cid);
        if (ok) return (result as SessionDetail | null)?.cid;
        expect(error).toMatchObject({code: 'LIST_GOES_ON'});
        await inbox.call('untilListGrows');
      }
    };
    expect(await open('c80')).toBe('c80');
    expect(await open('nobody')).toBeUndefined();
    expect(await inbox.call('loadSessionDetail', 'nobody')).toBeNull();
  });

  test('is told as soon as it is there, and at each change, wherever it stands', async ({
    openInbox,
    page,
  }) => {
    const inbox = await openInbox({options: {list: 12_000, id: 7000}});
    const told = async () =>
      (await inbox.posted('EVENT')).filter(news => news.name === 'SESSION_LIST_CHANGED');
    const rowOf = async (cid: string) => (await told()).at(-1)?.data.sessions.find(row => row.cid === cid);
    expect([await told(), await inbox.errorOf('loadSessionList')]).toMatchObject([
      [],
      {code: 'LIST_NOT_READY'},
    ]);
    await inbox.pass(13_000);
    expect((await told()).at(-1)?.data.sessions).toMatchObject({length: 20, 0: {ownerAliId: 's1'}});

    await inbox.call('loadSessionDetail', 'c100');
    await inbox.receive(CARL, 'Price?');
    await inbox.pass(2500);
    expect((await told()).at(-1)?.data.sessions[0]).toMatchObject({cid: CARL, unreadCount: 1});
    // "刚刚" becomes "1分钟前".
    await inbox.pass(90_000);
    expect(await rowOf(CARL)).toMatchObject({contactTime: '1分钟前'});
    await inbox.call('loadSessionDetail', CARL);
    await inbox.pass(1500);
    expect(await rowOf(CARL)).toMatchObject({unreadCount: 0});

    const {length} = await told();
    await inbox.pass(5000);
    expect(await told()).toHaveLength(length);
    await page.evaluate('window.stand.load({seller: {id: "s1", name: ""}, conversations: []})');
    // While it draws its rows anew, the page has none either.
    await inbox.pass(1500);
    expect((await told()).at(-1)?.data.sessions).not.toEqual([]);
    await inbox.pass(10_000);
    expect((await told()).at(-1)?.data.sessions).toEqual([]);
  });
});

test.describe('a conversation', () => {
  test('gives every kind of message and skips what cannot be read', async ({openInbox}) => {
    const {messages} = await openWhole(await openInbox({options: {setsBlanks: true}}), KIM);
    const marker = `![IMAGE_0](${PICTURE})`;
    const kinds = {
      text: {
        contentType: 'text',
        content: 'DN50\n200 pcs',
        translatedContent: '早上好',
        time: '1767600000000',
        name: 'Kim',
        cid: KIM,
        id: 'id-Kim',
      },
      picture: {contentType: 'image', content: `![IMAGE_1](${PICTURE})`, urls: [PICTURE]},
      video: {contentType: 'video', content: '[VIDEO]', contentPayload: {posterUrl: PICTURE}},
      file: {content: '[FILE] spec.pdf (2048)', contentPayload: {fileName: 'spec.pdf', fileSize: '2048'}},
      plainFile: {
        content: '[FILE] drawing.pdf (12 KB)',
        contentPayload: {fileUrl: expect.stringMatching(/drawing.pdf$/)},
      },
      inquiry: {
        contentType: 'inquiry',
        contentPayload: {
          cardUrl: 'https://hengyuan-valve.example/products/ball',
          rows: [
            '询盘',
            `${marker}Ball valve`,
            '采购数量500 Pieces',
            '详细需求Dear Sir,',
            'we need CE ID:ab12',
          ],
        },
      },
      order: {contentType: 'order', contentPayload: {orderId: '123', imageUrls: [PICTURE]}},
      eventOrder: {contentPayload: {orderId: '456', cardUrl: 'https://shop.example/order?x=1'}},
      catalogue: {contentType: 'catalog', contentPayload: {cardUrl: '', rows: [marker, 'Catalogue 2026']}},
      product: {contentType: 'product', contentPayload: {productId: '789'}},
      recommendation: {contentType: 'recommend'},
      otherCard: {contentType: 'product'},
      novelty: {contentType: 'text', content: ''},
      noType: {content: 'No type'},
      noTime: {time: '14:07'},
      bothSides: {role: 'BUYER'},
    };
    expect(messages).toMatchObject(
      Object.entries(kinds).map(([messageId, fields]) => ({messageId, ...fields})),
    );
    expect(messages[11]).not.toHaveProperty('contentPayload');
  });

  test('reads signs that are drawn as pictures, whole addresses of shortened links, and no picture of goods', async ({
    openInbox,
  }) => {
    const address = 'https://shop.example/products/ball-valve?size=50&kind=brass';
    const [first] = talk('Bob', 1);
    const card = `<img alt="Ball valve" src="${PICTURE}">Ball valve <img alt="🙏" src="/sign.png">`;
    const contents = [
      text('👍'),
      text('Thank you 😊\nBob', '谢谢 😊'),
      text(`See ${address} for all...`),
      {type: 50, html: `<div class="session-rich-content">${card}</div>`},
    ];
    const inbox = await openInbox({
      conversations: [
        {cid: BOB, name: 'Bob', messages: contents.map((words, at) => ({...first!, id: `m${at}`, ...words}))},
      ],
      options: {page: 'piecemeal', drawsEmoji: true, shortensLinks: true},
    });
    const {messages} = await openWhole(inbox, BOB);
    expect(messages).toMatchObject([
      {content: '👍'},
      {content: 'Thank you 😊\nBob', translatedContent: '谢谢 😊'},
      {content: `See ${address} for all...`},
      {content: `![IMAGE_0](${PICTURE})Ball valve 🙏`, urls: [PICTURE]},
    ]);
  });

  test('of the demonstration reads as the backend already holds it', async ({openInbox}) => {
    const inbox = await openInbox({...demoInbox(), rows: 0, coming: []});
    for (const {cid, lines, transferred = [], activity} of DEMO_CONVERSATIONS) {
      const detail = await inbox.call('scrollLoadHistoryToTop', cid);
      expect(detail?.customerActivity).toEqual(activity);
      expect(detail?.messages.map(read => [read.messageId, read.content, read.contentPayload])).toEqual(
        [...transferred, ...lines].map(({id, stored}) => [id, stored.content, stored.content_payload]),
      );
    }
  });

  for (const variant of [undefined, 'card'] as const) {
    test(`has a customer card (${variant ?? 'usual'}), unless it is a group's`, async ({openInbox}) => {
      const inbox = await openInbox({options: {variant}});
      await openWhole(inbox, ANNA);
      expect(await inbox.call('getCustomerDetailInfo', {withActivity: true})).toMatchObject({
        cid: ANNA,
        messages: [],
        customerCardInfo: {
          companyName: 'Acme GmbH',
          email: 'a@acme.de',
          countryName: '德国',
          registrationTime: '2021-03-04',
          buyerTags: [expect.stringMatching(/^高活跃 ?回头客$/)],
        },
        customerActivity: GROUND.conversations[0]!.activity,
      });
      await inbox.set({hide: ['card', 'behaviour']});
      expect(await inbox.call('getCustomerDetailInfo')).toMatchObject({
        customerCardInfo: {companyName: null, buyerTags: []},
        customerActivity: null,
      });

      const group = await inbox.call('scrollLoadHistoryToTop', GROUP);
      expect(group?.hasReachedTop).toBe(true);
      expect({...group, ...(await inbox.call('getCustomerDetailInfo'))}).not.toHaveProperty(
        'customerCardInfo',
      );
    });
  }

  test('loads older messages a stretch at a time, or all with the transferred ones first', async ({
    openInbox,
  }) => {
    const inbox = await openInbox();
    expect(await inbox.call('scrollLoadHistory', 'c200')).toBeNull();
    expect(textsOf(await openWhole(inbox, ANNA))).toHaveLength(20);
    await inbox.call('scrollLoadHistory', ANNA);
    await inbox.pass(900);
    expect(textsOf(await inbox.call('readOpenSession'))).toHaveLength(40);
    const anna = await inbox.call('scrollLoadHistoryToTop', ANNA);
    expect(anna).toMatchObject({hasReachedTop: true, customerCardInfo: {companyName: 'Acme GmbH'}});
    expect(textsOf(anna)).toHaveLength(45);
    expect([
      await inbox.call('hasTransferHistoryNotice'),
      await inbox.call('extractTransferHistory'),
    ]).toEqual([false, null]);

    expect(textsOf(await inbox.call('scrollLoadHistoryToTop', DORA))?.slice(4, 6)).toEqual([
      'Dora before 5',
      'Dora 1',
    ]);
    // The panel with the transferred ones stays open, and has a scroller of its own.
    expect(textsOf(await inbox.call('scrollLoadHistoryToTop', ANNA))).toHaveLength(45);
  });

  test('goes back as far as the page is slow to tell', async ({openInbox}) => {
    countsOnUsualPage();
    const inbox = await openInbox({
      rows: 0,
      conversations: [GROUND.conversations[0]!, {cid: BOB, messages: talk('Bob', 40)}],
      options: {older: 5000},
    });
    expect(await inbox.call('scrollLoadHistory', ANNA)).toMatchObject({messages: {length: 40}});
    // From the message that the host knows.
    await inbox.receive(ANNA, 'Price?');
    expect(
      await inbox.call('scrollLoadHistoryToTop', {ali_inquirer_id: ANNA, knownId: 'anna-40'}),
    ).toMatchObject({messages: {length: 41}});
    expect(await inbox.call('scrollLoadHistoryToTop', ANNA)).toMatchObject({
      messages: {length: 46},
      hasReachedTop: true,
    });
    expect(await inbox.call('scrollLoadHistoryToTop', BOB)).toMatchObject({
      messages: {length: 40},
      hasReachedTop: true,
    });
  });

  test('is told of once more before another is opened, if a message has come since the last look', async ({
    openInbox,
  }) => {
    countsOnUsualPage();
    const inbox = await openInbox();
    await openWhole(inbox, BOB);
    /** What the host hears between the call and the click. */
    async function toldOnLeaving(cid: string) {
      const before = await inbox.posted('EVENT');
      await inbox.begin('loadSessionDetail', cid);
      const news = (await inbox.posted('EVENT')).slice(before.length);
      return news.map(({data}) => 'session' in data && [data.session.cid, textsOf(data.session)?.at(-1)]);
    }
    await inbox.receive(BOB, 'Price?');
    expect(await toldOnLeaving(BOB)).toEqual([]);
    expect(await toldOnLeaving(CARL)).toEqual([[BOB, 'Price?']]);
    // Bob's messages still stand there, and Carl's have yet to come.
    await inbox.receive(BOB, 'Well?');
    expect(await toldOnLeaving(DORA)).toEqual([]);

    await openWhole(inbox, BOB);
    await inbox.receive(BOB, 'Hello?');
    await inbox.pass(ALL_OF_IT_MS);
    expect(await toldOnLeaving(CARL)).toEqual([]);
  });

  test('is not awaited for ever where its row names a message that the chat never shows', async ({
    openInbox,
  }) => {
    const messages = talk('Bob', 25);
    messages.push({...messages.pop()!, attributes: {'data-clkinfo': null}});
    const inbox = await openInbox({conversations: [{cid: BOB, name: 'Bob', messages}]});
    expect(await inbox.call('loadSessionDetail', BOB)).toMatchObject({lastMsgId: 'bob-25', isComing: true});
    await inbox.pass(8000);
    const told = (await inbox.posted('EVENT')).findLast(news => news.name === 'CONVERSATION_CHANGED');
    expect(told?.data).toMatchObject({session: {cid: BOB, messages: {length: 19}}});
    expect(told?.data).not.toHaveProperty('session.isComing');
  });

  test('is told with each message that comes, though the clock of the device was set back', async ({
    openInbox,
    page,
  }) => {
    const inbox = await openInbox();
    await openWhole(inbox, BOB);
    await page.evaluate(() => {
      const {now} = Date;
      Date.now = () => now() - 3_600_000;
    });
    await inbox.receive(BOB, 'Price?');
    await inbox.pass(ALL_OF_IT_MS);
    const told = (await inbox.posted('EVENT')).findLast(news => news.name === 'CONVERSATION_CHANGED');
    expect(textsOf(told?.data.session)?.at(-1)).toBe('Price?');
  });

  test('is called whole with its first message only, in whatever stretches it comes', async ({openInbox}) => {
    const inbox = await openInbox({
      conversations: [{cid: BOB, name: 'Bob', messages: talk('Bob', 25)}],
      options: {page: 'piecemeal', messagesAtOnce: 10, older: 5000},
    });
    await inbox.call('loadSessionDetail', BOB);
    await inbox.pass(20_000);
    await inbox.call('scrollLoadHistory', BOB);
    await inbox.pass(20_000);
    const told = (await inbox.posted('EVENT')).flatMap(news =>
      news.name === 'CONVERSATION_CHANGED' && news.data.session.hasReachedTop ? news.data.session : [],
    );
    expect(new Set(told.map(session => textsOf(session)?.[0]))).toEqual(new Set(['Bob 1']));
  });

  test('is not called whole where that takes too much, or the chat is missing', async ({openInbox}) => {
    countsOnUsualPage();
    const inbox = await openInbox({rows: 0, conversations: [{cid: BOB, messages: talk('Bob', 1100)}]});
    const long = await inbox.call('scrollLoadHistoryToTop', BOB);
    expect([long?.hasReachedTop, long?.messages.length]).toEqual([false, 1000]);
    await inbox.set({hide: ['messages']});
    expect(await inbox.call('scrollLoadHistoryToTop', BOB)).toMatchObject({
      hasReachedTop: false,
      messages: [],
    });
  });

  test('takes a text and a picture, and refuses where the page lacks a control', async ({openInbox}) => {
    const inbox = await openInbox();
    await inbox.call('loadSessionDetail', BOB);
    expect(await inbox.call('sendMessage', {message: 'h\r\ni'})).toEqual({
      success: true,
      message: 'Message sent successfully',
    });
    expect((await inbox.call('uploadImageFromComputer', JPEG)).message).toBe(
      'Image pasted and sent successfully',
    );

    const forCarl = {message: 'h i', ali_inquirer_id: CARL};
    expect(await inbox.errorOf('sendMessage', forCarl)).toMatchObject({code: 'SESSION_LEFT'});

    await inbox.set({hide: ['send', 'dialog']});
    expect(await inbox.errorOf('sendMessage', 'yo')).toEqual({code: 400, message: '发送失败'});
    expect((await inbox.errorOf('uploadImageFromComputer', JPEG))?.message).toBe(
      'Send button not found in dialog',
    );
    await inbox.set({hide: ['editor']});
    expect((await inbox.errorOf('uploadImageFromComputer', JPEG))?.message).toBe('Textarea not found');
    expect(await inbox.log()).toEqual([
      {cid: BOB, text: 'h\ni'},
      {cid: BOB, name: 'image.png', type: 'image/png', bytes: 6},
    ]);
  });
});

test.describe('no buyer is taken for another', () => {
  test('while the page has yet to mark the row that was clicked', async ({openInbox}) => {
    const inbox = await openInbox({options: {page: 'piecemeal', mark: 700}});
    const open = async (cid: string) => (await inbox.call('loadSessionDetail', cid))?.cid;
    expect([await open(BOB), await open(CARL), await open(BOB)]).toEqual([BOB, CARL, BOB]);
    // Its mark still stands on Bob's row when he is wanted again.
    await inbox.begin('loadSessionDetail', CARL);
    await inbox.pass(300);
    expect(await inbox.call('loadSessionDetail', BOB)).toMatchObject({messages: {2: {content: 'Bob 3'}}});
  });

  test('on a slow page', async ({openInbox}) => {
    const inbox = await openInbox();
    await inbox.call('loadSessionDetail', DORA);
    await inbox.set({open: 25_000, card: 8000});
    const slow = await inbox.begin('loadSessionDetail', BOB);
    await inbox.pass(2000);

    // Bob's row is the selected one by now, over Dora's chat.
    await inbox.runtime();
    expect(await inbox.call('hasTransferHistoryNotice')).toBe(false);
    expect(await inbox.call('readOpenSession')).toBeNull();
    expect(await inbox.errorOf('sendMessage', 'price 5')).toMatchObject({code: 'SESSION_LEFT'});
    expect(await inbox.errorOf('uploadImageFromComputer', JPEG)).toMatchObject({code: 'SESSION_LEFT'});

    expect(textsOf((await slow()).result as SessionDetail)).toEqual(['Bob 1', 'Bob 2', 'Bob 3']);
    expect(await inbox.call('readOpenSession')).toMatchObject({
      cid: BOB,
      messages: {length: 3},
      customerCardInfo: {companyName: null},
      customerActivity: null,
    });
    expect(await inbox.call('getCustomerDetailInfo')).toMatchObject({
      customerCardInfo: {companyName: 'Bolt AG'},
    });
    await inbox.call('sendMessage', 'price 5');
    expect(await inbox.log()).toEqual([{cid: BOB, text: 'price 5'}]);
  });

  test('on the way back from a conversation that never came', async ({openInbox}) => {
    const inbox = await openInbox();
    await openWhole(inbox, CARL);
    await inbox.set({open: 60_000});
    const slow = await inbox.begin('loadSessionDetail', BOB);
    await inbox.pass(5000);
    expect(await inbox.call('loadSessionDetail', CARL)).toMatchObject({
      messages: [{content: 'Carl 1'}, {content: 'Carl 2'}],
      customerCardInfo: {companyName: 'Cask KG'},
    });
    expect((await slow()).result).toBeNull();
  });

  test('between two conversations without messages of their own', async ({openInbox}) => {
    const emil = GROUND.conversations.find(({cid}) => cid === EMIL)!;
    const fritz = {cid: 'fritz', messages: [], transferred: talk('Fritz before', 1)};
    const inbox = await openInbox({rows: 0, conversations: [emil, fritz]});
    await openWhole(inbox, EMIL);
    await inbox.set({open: 12_000});
    const slow = await inbox.begin('loadSessionDetail', 'fritz');
    await inbox.pass(2000);
    expect(await inbox.errorOf('sendMessage', 'price 5')).toMatchObject({code: 'SESSION_LEFT'});
    expect(await inbox.call('extractTransferHistory')).toBeNull();

    await slow();
    await inbox.pass(ALL_OF_IT_MS);
    expect(textsOf(await inbox.call('extractTransferHistory'))).toEqual(['Fritz before 1']);
    expect(await inbox.log()).toEqual([]);
  });

  test('by a pull, which outlasts a moved list but not another opening', async ({openInbox}) => {
    const inbox = await openInbox();
    const overtaken = await inbox.begin('scrollLoadHistoryToTop', ANNA);
    await inbox.pass(3000);
    await inbox.call('loadSessionDetail', BOB);
    expect(await overtaken()).toMatchObject({ok: true, result: null});

    const pull = await inbox.begin('scrollLoadHistoryToTop', ANNA);
    await inbox.pass(3000);
    await inbox.call('scrollLoadSessionList', 'c50');
    expect((await pull()).result).toMatchObject({cid: ANNA, hasReachedTop: true, messages: {length: 45}});
  });

  test('by a search that was given up', async ({openInbox}) => {
    const inbox = await openInbox();
    const search = await inbox.begin('loadSessionDetail', 'c290');
    await inbox.pass(1000);
    await inbox.call('loadSessionDetail', BOB);
    expect((await search()).result).toBeNull();
    await inbox.pass(20_000);
    expect((await inbox.call('getCustomerDetailInfo')).cid).toBe(BOB);
  });

  test('when another conversation is opened in the middle of a reply', async ({openInbox}) => {
    const inbox = await openInbox({options: {open: 50}});
    await inbox.call('loadSessionDetail', BOB);
    const picture = await inbox.begin('uploadImageFromComputer', JPEG);
    await inbox.pass(150);
    await inbox.call('loadSessionDetail', CARL);
    expect((await picture()).ok).toBe(false);

    // The dialog with Bob's picture is still open.
    await inbox.call('uploadImageFromComputer', {imageFile: 'AAAA'});
    expect(await inbox.log()).toMatchObject([{cid: CARL, bytes: 3}]);
  });

  test('by a dialog that comes late: until then the picture leaves its turn to no other reply', async ({
    openInbox,
  }) => {
    const inbox = await openInbox({options: {page: 'piecemeal', hide: ['dialog']}});
    await inbox.call('loadSessionDetail', BOB);
    const left = await inbox.posted('PROGRESS');
    const picture = await inbox.begin('uploadImageFromComputer', JPEG);
    await inbox.pass(5000);
    expect(await inbox.posted('PROGRESS')).toEqual(left);
    await inbox.set({hide: []});
    expect((await picture()).ok).toBe(true);
    expect(await inbox.posted('PROGRESS')).toHaveLength(left.length + 1);
    expect(await inbox.log()).toMatchObject([{cid: BOB, bytes: 6}]);
  });

  for (const delay of [1500, 9000]) {
    test(`by a transfer panel that comes ${delay} ms late`, async ({openInbox}) => {
      const inbox = await openInbox({options: {panel: delay}});
      await inbox.call('loadSessionDetail', DORA);
      const brokenOff = await inbox.begin('extractTransferHistory');
      await inbox.call('loadSessionDetail', EMIL);
      await brokenOff();

      const readings = [];
      for (let time = 0; time < 4; time++) readings.push(await inbox.call('extractTransferHistory'));
      const firstTexts = readings.map(history => textsOf(history)?.[0]).filter(Boolean);
      expect(new Set(firstTexts)).toEqual(new Set(['Emil before 1']));
    });
  }

  test('by a late transfer panel behind one that was empty', async ({openInbox}) => {
    const conversations = GROUND.conversations.map(one =>
      one.cid === BOB ? {...one, transferred: []} : one,
    );
    const inbox = await openInbox({conversations});
    await inbox.call('loadSessionDetail', BOB);
    await inbox.call('extractTransferHistory');
    await inbox.set({panel: 9000});
    await inbox.call('loadSessionDetail', DORA);
    await inbox.call('extractTransferHistory');
    await inbox.call('loadSessionDetail', EMIL);
    expect(textsOf(await inbox.call('extractTransferHistory')) ?? []).not.toContain('Dora before 1');
  });

  test('by the transfer panel, which stays open', async ({openInbox}) => {
    const inbox = await openInbox();
    for (const [cid, first] of [
      [DORA, 'Dora before 1'],
      [EMIL, 'Emil before 1'],
    ]) {
      await openWhole(inbox, cid!);
      expect(await inbox.call('hasTransferHistoryNotice')).toBe(true);
      const history = await inbox.call('extractTransferHistory');
      expect(history?.messages).toHaveLength(5);
      expect(history?.messages[0]).toMatchObject({cid, content: first});
    }

    // Dora's history has come into the panel, but is never read.
    await openWhole(inbox, DORA);
    const brokenOff = await inbox.begin('extractTransferHistory');
    await inbox.pass(500);
    await openWhole(inbox, EMIL);
    expect((await brokenOff()).result).toBeNull();
    expect(textsOf(await inbox.call('extractTransferHistory'))?.[0]).toBe('Emil before 1');
  });
});
