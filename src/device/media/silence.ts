/** So long may a download stand still. */
const SILENCE_MS = 30_000;

/** Runs a download, and gives it up by its signal when `heard` has not told for long that more has come. */
export async function unlessSilent<Result>(
  download: (signal: AbortSignal, heard: () => void) => Promise<Result>,
): Promise<Result> {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  function heard() {
    clearTimeout(timer);
    timer = setTimeout(() => abort.abort(), SILENCE_MS);
  }
  heard();
  try {
    return await download(abort.signal, heard);
  } catch (failure) {
    throw abort.signal.aborted ? new Error('网络错误，请稍后重试') : failure;
  } finally {
    clearTimeout(timer);
  }
}
