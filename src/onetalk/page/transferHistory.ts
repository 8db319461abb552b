import type {SessionDetail} from '../protocol';
import {hasLeft, type Visit} from './conversation';
import {find, findAll, wait} from './dom';
import {selectedRow} from './listElements';
import {logOf, reasonOf} from './log';
import {memory} from './memory';
import {currentOpening, isChatBehind, openingOf} from './opening';
import {messageIdOf, withMessages} from './readMessage';
import {detailOf, lookOf} from './readRow';
import {TRANSFER} from './selectors';

const LOOKS = 30;
const LOOK_EVERY_MS = 200;
const NUDGE_PX = 200;

const log = logOf('extractTransferHistory');

function transferLink(): HTMLElement | null {
  const link = find(TRANSFER.link);
  const opening = currentOpening();
  return opening && link && isChatBehind(opening) ? null : link;
}

export function hasTransferHistoryNotice(): boolean {
  const isFound = transferLink() !== null;
  logOf('hasTransferHistoryNotice').info(isFound ? 'found' : 'not found');
  return isFound;
}

/** The panel only loads once it has been scrolled. */
function nudge(panel: Element): void {
  const scroller = find(TRANSFER.scroller, panel);
  if (scroller) scroller.scrollTop += scroller.scrollTop > 0 ? -NUDGE_PX : NUDGE_PX;
}

/** The panel stays open from one conversation to the next. This finds it unless it is still another buyer's. */
function finderOfPanelFor(cid: string): () => Element | null {
  const firstMessage = () => find(`${TRANSFER.panel} ${TRANSFER.message}`);
  const foreign = memory.transferCid === cid ? null : firstMessage();
  const foreignId = foreign && messageIdOf(foreign);
  return () =>
    foreign && firstMessage() === foreign && messageIdOf(foreign) === foreignId ? null : find(TRANSFER.panel);
}

async function readPanel(visit: Visit): Promise<SessionDetail> {
  const link = transferLink();
  if (!link) throw new Error('Transfer history control not found');
  const findPanel = finderOfPanelFor(visit.opening.cid);
  // A reading that is broken off still fills the panel.
  memory.transferCid = undefined;
  link.click();

  for (let look = 0; look < LOOKS; look++) {
    await wait(LOOK_EVERY_MS);
    if (hasLeft(visit)) throw new Error('Another conversation was opened');
    const panel = findPanel();
    if (panel && find(TRANSFER.loading, panel)) nudge(panel);
    else if (panel && find(TRANSFER.message, panel)) break;
  }
  const panel = findPanel();
  if (!panel) throw new Error('History panel did not appear');
  memory.transferCid = visit.opening.cid;
  return withMessages(visit.detail, findAll(TRANSFER.message, panel));
}

/** Null on any trouble. */
export async function transferHistoryOf(visit: Visit): Promise<SessionDetail | null> {
  try {
    const history = await readPanel(visit);
    log.info('messages read:', history.messages.length);
    return history;
  } catch (failure) {
    log.error(reasonOf(failure));
    return null;
  }
}

export async function extractTransferHistory(): Promise<SessionDetail | null> {
  const row = selectedRow();
  if (row) return transferHistoryOf({opening: openingOf(row), detail: {...detailOf(row), ...lookOf(row)}});
  log.error('Selected session not found');
  return null;
}
