import {webBaseAddress} from '@/core/request/addresses';
import {EXPORT_SILENCE_MS, fetchInTime, readAllBytes, type TimedAnswer} from '@/core/request/fetchInTime';
import {NETWORK_ERROR_TEXT} from '@/core/request/failureText';
import {getGlobalAuthTokenStorage} from '@/core/storage/instances';
import {member, type ClientResult, type DownloadedFile} from './results';

const SPREADSHEET_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/**
 * Fetches a file past the request function: the token alone goes with it, and a refusal
 * leaves the stored session as it is. A lost network throws. Whether it is the file, its status tells.
 */
export async function fetchFile(
  path: string,
  defaultType: string,
  token?: string,
): Promise<DownloadedFile & {status: number}> {
  const accessToken = token || (await getGlobalAuthTokenStorage().getAccessToken());
  const options = accessToken ? {headers: {Authorization: `Bearer ${accessToken}`}} : {};
  const read = async (answer: TimedAnswer) => ({
    data: await readAllBytes(answer),
    contentType: answer.reply.headers.get('Content-Type') || defaultType,
    filename: fileNameOf(answer.reply.headers.get('Content-Disposition')),
    status: answer.reply.status,
  });
  return fetchInTime(`${webBaseAddress}${path}`, options, read, EXPORT_SILENCE_MS);
}

/** A download that was refused, with the server's own reason where its reply holds one. */
function refusalOf({data, status}: DownloadedFile): ClientResult<never> {
  const refusal = {
    success: false,
    error: `请求失败 (${status})`,
    ...(status === 404 && {isMissing: true as const}),
  };
  try {
    const error = member(JSON.parse(new TextDecoder().decode(data)), 'error');
    if (typeof error === 'string' && error) return {...refusal, error};
  } catch {
    // The body is some server's error page and not the backend's answer.
  }
  return refusal;
}

/** A spreadsheet that the server makes for the user. The log calls it by the name of its request. */
export async function fetchSpreadsheet(
  name: string,
  path: string,
  token?: string,
): Promise<ClientResult<DownloadedFile>> {
  try {
    const file = await fetchFile(path, SPREADSHEET_TYPE, token);
    return file.status < 300 ? {success: true, data: file} : refusalOf(file);
  } catch (failure) {
    console.error(`${name} error:`, failure);
    return {success: false, error: NETWORK_ERROR_TEXT};
  }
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
