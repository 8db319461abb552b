import {readFileContent} from '@/device/media/fileContent';
import {apiCall, type ApiOptions} from './apiCall';
import {failureText} from './failureText';
import {encodeObjectPath, objectAddress} from './objectPath';
import type {QueryParams} from './types';

/** A file on the device, given by its local address. */
interface LocalFile {
  uri: string;
  /** MIME type. */
  type?: string;
  /** In bytes. */
  size?: number;
}

interface ObjectUpload {
  bucket: string;
  path: string;
  file: Blob | LocalFile;
  contentType?: string;
  options?: {
    /** In seconds. */
    cacheControl?: string;
    /** Replaces what is stored under the path. */
    upsert?: boolean;
  };
}

interface ObjectListing {
  bucket: string;
  /** A prefix of the wanted paths. */
  path?: string;
  limit?: number;
  offset?: number;
  sortBy?: {column: string; order: string};
}

interface ObjectResult {
  success: boolean;
  data?: ArrayBuffer;
  error?: string;
  noAnswer?: true;
}

interface ObjectRequest {
  /** Behind "/storage/v1/object/". */
  path: string;
  /** Statuses that mean success. */
  accepted: readonly number[];
  query?: QueryParams;
  options?: () => Promise<ApiOptions>;
}

/** The storage service's refusals carry no text, so the status is told instead. */
const withStatus = (failure: string) => (status: number) => `${failure}，状态码: ${status}`;

async function requestObject(
  {path, accepted, query, options}: ObjectRequest,
  texts: {failure: string; logged: string; refused: (status: number) => string},
): Promise<ObjectResult> {
  try {
    const encodedPath = encodeObjectPath(path);
    if (encodedPath === null) return {success: false, error: texts.failure};
    const endpoint = `/storage/v1/object/${encodedPath}`;
    const {data, error, status, noAnswer} = await apiCall<ArrayBuffer>(
      endpoint,
      await options?.(),
      query,
      'storage',
    );
    if (error || !accepted.includes(status))
      return {success: false, error: error || texts.refused(status), ...(noAnswer && {noAnswer})};
    return {success: true, data};
  } catch (failure) {
    console.error(`${texts.logged}:`, failure);
    return {success: false, error: failureText(failure, texts.failure)};
  }
}

export function uploadFile({bucket, path, file, contentType, options}: ObjectUpload): Promise<ObjectResult> {
  return requestObject(
    {
      path: `${bucket}/${path}`,
      accepted: [200, 201],
      query: options?.upsert ? {upsert: true} : undefined,
      options: async () => ({
        method: 'POST',
        headers: {
          'Content-Type': contentType || file.type || 'application/octet-stream',
          ...(options?.cacheControl && {'Cache-Control': options.cacheControl}),
        },
        body: 'uri' in file ? await readFileContent(file.uri) : file,
      }),
    },
    {failure: '上传失败', logged: '上传文件失败', refused: withStatus('上传失败')},
  );
}

export function downloadFile(bucket: string, path: string): Promise<ObjectResult> {
  return requestObject(
    {path: `${bucket}/${path}`, accepted: [200]},
    {failure: '下载失败', logged: '下载文件失败', refused: () => '下载失败'},
  );
}

export async function deleteFile(
  bucket: string,
  path: string,
): Promise<Pick<ObjectResult, 'success' | 'error'>> {
  const {success, error} = await requestObject(
    {path: `${bucket}/${path}`, accepted: [200, 204], options: async () => ({method: 'DELETE'})},
    {failure: '删除失败', logged: '删除文件失败', refused: withStatus('删除失败')},
  );
  return success ? {success} : {success, error};
}

/** For code around the app. */
export function listFiles({bucket, path, limit, offset, sortBy}: ObjectListing): Promise<ObjectResult> {
  return requestObject(
    {
      path: `list/${bucket}${path ? `/${path}` : ''}`,
      accepted: [200],
      query: {
        ...(limit && {limit}),
        ...(offset && {offset}),
        ...(sortBy && {sortBy: `${sortBy.column}:${sortBy.order}`}),
      },
      options: async () => ({method: 'POST'}),
    },
    {failure: '获取文件列表失败', logged: '获取文件列表失败', refused: withStatus('获取文件列表失败')},
  );
}

/** The address by which anybody can read an object, once it is known to be there. For code around the app. */
export async function getPublicUrl(
  bucket: string,
  path: string,
): Promise<{success: boolean; url?: string; error?: string}> {
  const key = `${bucket}/${path}`;
  const {success, error} = await requestObject(
    {path: `public/${key}`, accepted: [200]},
    {failure: '获取公开URL失败', logged: '获取公开URL失败', refused: withStatus('获取公开URL失败')},
  );
  return success ? {success, url: objectAddress('public', key) ?? undefined} : {success, error};
}

/** A path that no other object has, in the user's own folder. */
export function generateUniquePath(fileName: string, userId: string): string {
  const random = Math.random().toString(36).slice(2, 15);
  const extension = fileName.split('.').pop() ?? '';
  return `users/${userId}/${Date.now()}_${random}.${extension}`;
}

export function validateFileType(file: {type?: string}, allowedTypes: readonly string[]): boolean {
  return Boolean(file.type) && allowedTypes.includes(file.type ?? '');
}

/** For code around the app. */
export function validateFileSize(file: {size?: number}, maxMegabytes: number): boolean {
  return file.size !== undefined && file.size <= maxMegabytes * 1024 * 1024;
}
