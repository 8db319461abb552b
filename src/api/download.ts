import {webBaseAddress} from '@/core/request/addresses';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import type {DownloadedFile} from './results';

export const SPREADSHEET_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/**
 * Fetches a file past the request function: the token alone goes with it, and a refusal
 * leaves the stored session as it is. A lost network throws.
 */
export async function fetchFile(path: string, query: URLSearchParams, token?: string): Promise<Response> {
  const accessToken = token || (await getGlobalAuthTokenStorage().getAccessToken());
  const search = query.toString();
  const address = `${webBaseAddress}${path}${search ? `?${search}` : ''}`;
  return fetch(address, accessToken ? {headers: {Authorization: `Bearer ${accessToken}`}} : {});
}

/** Reads the whole file, with the type and the name that the backend gives it. */
export async function readFile(reply: Response, defaultType: string): Promise<DownloadedFile> {
  return {
    data: await reply.arrayBuffer(),
    contentType: reply.headers.get('Content-Type') || defaultType,
    filename: fileNameOf(reply.headers.get('Content-Disposition')),
  };
}

/** The file name in a "Content-Disposition" header: the coded or the plain form, whichever comes first. */
export function fileNameOf(disposition: string | null): string | undefined {
  const match = disposition?.match(/filename\*=UTF-8''([^;]*)|filename="?([^";]*)"?/i);
  const name = match?.[1] ?? match?.[2];
  if (!name) return undefined;
  try {
    return decodeURIComponent(name);
  } catch {
    // A plain name such as "50%.pdf" was never coded.
    return name;
  }
}
