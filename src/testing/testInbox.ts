import {createHost} from '@/onetalk/host/createHost';
import type {CallMessage, SessionDetail, SessionMessage, SessionMeta} from '@/onetalk/protocol';
import {ONETALK_SITES} from '@/onetalk/sites';

export const sessionRow = (cid: string | null, changes: Partial<SessionMeta> = {}): SessionMeta => ({
  cid,
  id: `id-${cid}`,
  name: cid ?? '',
  lastMsgId: 'm1',
  modifyTime: '',
  ownerAliId: 's1',
  unreadCount: 0,
  lastMessageContent: '',
  contactTime: '',
  countryStyle: '',
  levelTagIcon: '',
  tagList: [],
  messages: [],
  ...changes,
});

/** The messages "A1" to "A3" of the conversation "A", with their texts for ids. The buyer has the odd ones. */
export const talkOf = (cid: string, first: number, last: number): SessionMessage[] =>
  Array.from({length: last - first + 1}, (_, at) => ({
    contentType: 'text',
    content: `${cid}${first + at}`,
    time: String(first + at),
    role: (first + at) % 2 ? 'BUYER' : 'SELLER',
    messageId: `${cid}${first + at}`,
    cid,
    id: '',
    name: cid,
  }));

export const sessionDetail = (cid: string, changes: Partial<SessionDetail> = {}): SessionDetail => {
  const detail = {...plainDetail(cid), ...changes};
  return {shown: detail.messages.map(({messageId, role}) => ({messageId, role})), ...detail};
};

const plainDetail = (cid: string): SessionDetail => ({
  id: `id-${cid}`,
  cid,
  modifyTime: '',
  lastMsgId: 'm1',
  name: cid,
  ownerAliId: 's1',
  unreadCount: 0,
  lastMessageContent: '',
  messages: [
    {
      contentType: 'text',
      content: `from ${cid}`,
      time: '1',
      role: 'BUYER',
      messageId: 'm1',
      cid,
      id: '',
      name: cid,
    },
  ],
});

type Params = {ali_inquirer_id: string; knownId?: string; message: string; imageFile: string};

/** A host whose web view holds a page without any caution: it types into whatever it has open. */
export class TestInbox {
  rows = ['A', 'B'].map(cid => sessionRow(cid));
  open: string | undefined;
  /** What it shows of a conversation; one message, where a test gives none. */
  readonly talks: Record<string, SessionMessage[] | undefined> = {};
  readonly calls: CallMessage[] = [];
  /** "A: text" for each reply that went out. */
  readonly sent: string[] = [];

  readonly methods: Record<string, (params: Params) => unknown> = {
    loadSessionList: () => this.rows,
    scrollLoadSessionList: () => this.rows,
    scrollLoadSessionListTop: () => this.rows,
    untilListGrows: () => false,
    loadSessionDetail: ({ali_inquirer_id}) => this.click(ali_inquirer_id),
    scrollLoadHistory: ({ali_inquirer_id}) => this.click(ali_inquirer_id, {hasReachedTop: true}),
    scrollLoadHistoryToTop: ({ali_inquirer_id}) => this.shown(ali_inquirer_id, {hasReachedTop: true}),
    readOpenSession: () => (this.open ? this.shown(this.open) : null),
    getCustomerDetailInfo: () =>
      this.open
        ? sessionDetail(this.open, {messages: []})
        : Promise.reject({code: 'DOM_NOT_READY', message: 'None'}),
    sendMessage: ({message}) => this.send(message, {contentType: 'text', content: message}),
    uploadImageFromComputer: ({imageFile}) => this.send(imageFile, {contentType: 'image', urls: [imageFile]}),
  };

  readonly view = {
    open: jest.fn(),
    runScript: (script: string) => {
      new Function('window', script)({OneTalkReceive: (text: string) => this.receive(text)});
      return true;
    },
  };
  readonly host = createHost({platform: 'app', webviewRef: {current: this.view as TestInbox['view'] | null}});

  constructor() {
    this.post({type: 'DOCUMENT'});
    // That there is a list. Whose it is, and what stands in it, a test tells with `showList`.
    this.tellList([]);
  }

  /** Tells of the rows, and of the open conversation, as they are now. */
  showList(): void {
    this.tellList(this.rows);
    if (!this.open) return;
    this.post({type: 'EVENT', name: 'CONVERSATION_CHANGED', data: {session: this.shown(this.open)}});
  }

  private tellList(sessions: SessionMeta[]) {
    this.post({type: 'EVENT', name: 'SESSION_LIST_CHANGED', data: {sessions}});
  }

  get asked(): string[] {
    return this.calls.map(call => call.method);
  }

  post(message: object, sender = ONETALK_SITES.inbox): void {
    this.host.onMessage(JSON.stringify(message), sender);
  }

  /** The method that was called last goes on for long. */
  tellProgress(): void {
    this.post({type: 'PROGRESS', id: this.calls.at(-1)!.id});
  }

  /** Keeps the page from starting on the method's next call until the returned function is called. */
  hold(method: string): () => void {
    const work = this.methods[method]!;
    let release!: () => void;
    const released = new Promise<void>(resolve => (release = resolve));
    this.methods[method] = async params => {
      this.methods[method] = work;
      await released;
      return work(params);
    };
    return release;
  }

  private send(words: string, content: Partial<SessionMessage>) {
    this.tellProgress();
    this.sent.push(`${this.open}: ${words}`);
    const messageId = `reply ${this.sent.length}`;
    const talk = this.open ? (this.talks[this.open] ??= sessionDetail(this.open).messages) : [];
    const before = talk.at(-1);
    if (before) talk.push({...before, content: '', ...content, role: 'SELLER', messageId});
  }

  private click(cid: string, changes: Partial<SessionDetail> = {}) {
    const row = this.rows.find(listed => listed.cid === cid);
    if (!row) return null;
    this.open = cid;
    return this.shown(cid, {lastMsgId: row.lastMsgId, ownerAliId: row.ownerAliId, ...changes});
  }

  private shown(cid: string, changes: Partial<SessionDetail> = {}) {
    const messages = this.talks[cid];
    return sessionDetail(cid, {...(messages && {messages}), ...changes});
  }

  private async receive(text: string) {
    const call = JSON.parse(text) as CallMessage;
    this.calls.push(call);
    try {
      const result = await this.methods[call.method]?.(call.params as Params);
      this.post({id: call.id, type: 'RESULT', ok: true, result});
    } catch (error) {
      this.post({id: call.id, type: 'RESULT', ok: false, error});
    }
  }
}
