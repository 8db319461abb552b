import {pause} from '@/core/pause';
import {singleRun} from '@/core/singleRun';

const PAUSE_MS = 2000;
/** While news keep coming closer than this, the next load waits for their end, but only so long. */
const GAP_MS = 500;
const LONGEST_PAUSE_MS = 6000;

/**
 * Answers bring news in quick succession: what comes during a load or the pause after it shares the next one.
 * Call the result with each piece of news.
 */
export function gatherNews(load: () => Promise<unknown>): () => Promise<void> {
  let lastNewsAt = 0;
  const loadAndPause = singleRun(async () => {
    await load();
    await pause(PAUSE_MS);
    for (let ms = PAUSE_MS; ms < LONGEST_PAUSE_MS; ms += GAP_MS) {
      if (Date.now() - lastNewsAt >= GAP_MS) break;
      await pause(GAP_MS);
    }
  });
  return () => {
    lastNewsAt = Date.now();
    return loadAndPause();
  };
}
