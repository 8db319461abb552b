import {webBaseAddress} from '@/core/request/addresses';
import {EXPORT_SILENCE_MS, fetchInTime, readAllBytes, type TimedAnswer} from '@/core/request/fetchInTime';
import {objectAddress, objectKeyOf} from '@/core/request/objectPath';
import {getGlobalStorageManager} from '@/core/storage/instances';
import type {StorageOptions} from '@/core/storage/types';
import {sendRating, type NewRating} from './messages';
import {RequestError, type ClientResult} from './results';
import {send} from './send';
import {readTradeFile, type TendataCompanyFile} from './tradeFile';

export type DocumentFormat = 'pdf' | 'docx';

interface ConvertedDocument {
  contentBase64: string;
  filename?: string;
  mimeType?: string;
}

const bearer = (accessToken: string | undefined): Record<string, string> =>
  accessToken ? {Authorization: `Bearer ${accessToken}`} : {};

/** Reads the text of a stored file; `key` names it together with its bucket. Throws when it cannot be read. */
export async function readStoredText(key: string, accessToken?: string): Promise<string> {
  const address = objectAddress('authenticated', key);
  if (!address) throw new Error('The key leads out of its bucket');
  // Past the request function: the storage service takes the token alone, and its refusal ends no session.
  const headers = {...bearer(accessToken), 'Content-Type': 'text/plain; charset=utf-8'};
  // A second edition has the address of the first, which every cache on the way may keep for an hour.
  return fetchInTime(`${address}?t=${Date.now()}`, {headers}, async answer => {
    const text = new TextDecoder().decode(await readAllBytes(answer));
    const {ok, status} = answer.reply;
    // The storage service may wrap its 404 in a 400.
    if (!ok) throw new RequestError(`HTTP ${status}`, /"statusCode":\s*"?404/.test(text) ? 404 : status);
    return text;
  });
}

const COPY: StorageOptions = {namespace: 'cache', type: 'local'};

/** The same by the file's public address. While nobody answers, it is what this device has read of this edition. */
export async function readFileText(url: string, edition: string, accessToken?: string): Promise<string> {
  const key = objectKeyOf(url);
  if (!key) throw new Error('Not the address of a stored file');
  const storage = getGlobalStorageManager();
  try {
    const text = await readStoredText(key, accessToken);
    void storage.set(key, {edition, text}, COPY).catch(() => console.warn('No room for a copy of a file'));
    return text;
  } catch (failure) {
    const copy = await storage.get<{edition: string; text: string}>(key, COPY).catch(() => null);
    if (failure instanceof RequestError || copy?.edition !== edition) throw failure;
    return copy.text;
  }
}

/** Turns markdown into a document. Throws when the service gives none. */
export async function convertMarkdown(
  format: DocumentFormat,
  document: {markdown: string; filename: string},
  accessToken?: string,
): Promise<ConvertedDocument> {
  const request = {
    method: 'POST',
    headers: {'Content-Type': 'application/json', ...bearer(accessToken)},
    body: JSON.stringify({...document, pdf_engine: 'xelatex'}),
  };
  const read = async ({reply}: TimedAnswer) => {
    if (!reply.ok) throw new Error(`导出失败: ${reply.status} ${await reply.text().catch(() => '')}`);
    const {data} = (await reply.json()) as {data?: Partial<ConvertedDocument>};
    if (!data?.contentBase64) throw new Error('导出失败: 返回数据不完整');
    return {...data, contentBase64: data.contentBase64};
  };
  return fetchInTime(`${webBaseAddress}/files/md-to-${format}`, request, read, EXPORT_SILENCE_MS);
}

/** The record behind a trade-data file; undefined when there is none. Throws when that cannot be told. */
export async function getTradeFile(id: number | string): Promise<TendataCompanyFile | undefined> {
  const {data, error, status} = await send<{data?: unknown}>({path: `/tendata/${encodeURIComponent(id)}`});
  if (error && status !== 404) throw new Error(error);
  return readTradeFile(data?.data);
}

export const rateFile = (body: NewRating & {file_id: number}): Promise<ClientResult> =>
  sendRating('/feedbacks/file', body);
