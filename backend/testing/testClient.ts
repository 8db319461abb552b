/** Calls the backend as the app does. */
export interface TestClient {
  call(method: string, path: string, body?: unknown, headers?: Record<string, string>): Promise<Reply>;
  /** Asks in a chat, or resumes with `resume`, and reads the stream to its end or break. */
  ask(chatId: number, body: object, resume?: {lastEventId: string}): Promise<StreamEvent[]>;
}

export interface Reply {
  status: number;
  /** Whatever JSON came; the tests know what they asked for. */
  body: ReturnType<typeof JSON.parse>;
}

export interface StreamEvent {
  id: string;
  data: {type?: string; v?: unknown; mid?: number; done?: boolean; close?: boolean};
}

const DEVICE_HEADERS = {
  'X-Device-Id': 'test-device',
  'X-Platform': 'native',
  'X-OS': 'android',
  'X-App-Version': '1.5.24',
  'X-Device-Info': '%7B%7D',
  'Content-Type': 'application/json',
};

const QUESTION = {
  message: '',
  lastEventId: '',
  files: [],
  resume_value: null,
  message_id: null,
  is_tendata_enabled: true,
  is_hunter_enabled: true,
  quotes: [],
};

export function createTestClient(url: string, token?: string): TestClient {
  const send = (method: string, path: string, body?: unknown, headers?: Record<string, string>) =>
    fetch(url + path, {
      method,
      headers: {...DEVICE_HEADERS, ...(token && {Authorization: `Bearer ${token}`}), ...headers},
      body: body === undefined ? undefined : JSON.stringify(body),
    });

  return {
    async call(method, path, body, headers) {
      const response = await send(method, path, body, headers);
      const text = await response.text();
      const isJson = response.headers.get('Content-Type')?.includes('json');
      return {status: response.status, body: isJson ? JSON.parse(text) : text};
    },

    async ask(chatId, body, resume) {
      const query = resume ? `check=true&lastEventId=${resume.lastEventId}` : 'check=false';
      const question = {...QUESTION, conversationId: chatId, ...body};
      const response = await send('POST', `/web/chats/${chatId}/messages?${query}`, question);
      if (!response.ok || !response.body) throw new Error(`The stream was refused with ${response.status}`);
      return readEvents(response.body);
    },
  };
}

async function readEvents(stream: ReadableStream<Uint8Array>): Promise<StreamEvent[]> {
  const decoder = new TextDecoder();
  let text = '';
  try {
    for await (const bytes of stream) text += decoder.decode(bytes, {stream: true});
  } catch {
    // A cut line: what has come in whole counts.
  }
  return text
    .split('\n\n')
    .slice(0, -1)
    .map(block => {
      const [, id = '', data = ''] = /^id: (.*)\ndata: (.*)$/.exec(block) ?? [];
      return {id, data: JSON.parse(data)};
    });
}
