import type {SessionDetail} from '../../protocol';
import type {GoOn} from '../ground/dispatcher';
import {find, findAll, textOf, wait} from '../ground/dom';
import {logOf, reasonOf} from '../ground/log';
import {memory, type Opening} from '../ground/memory';
import {currentOpening, hasLeft, isChatBehind, openVisit} from '../opening';
import {TRANSFER} from '../selectors';
import {messageIdOf, withMessages} from './readMessage';

const LOOK_EVERY_MS = 200;
/** Some histories are empty, and nothing on the page says so. */
const LONGEST_WAIT_MS = 25_000;
const NUDGE_PX = 200;
/** A history that has not come by then never will. */
const LOST_AFTER_MS = 60_000;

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

const keyOf = (message: Element) => messageIdOf(message) || textOf(message);

/** The panel stays open from one conversation to the next. This finds it unless it shows another buyer's history. */
function panelFor(cid: string): Element | null {
  const panel = find(TRANSFER.panel);
  const isForeign = (message: Element) => (memory.messageOwners.get(keyOf(message)) ?? cid) !== cid;
  return panel && findAll(TRANSFER.message, panel).some(isForeign) ? null : panel;
}

/** Gives the panel as it stands once the history of `cid` has come, or the wait has run out. */
async function waitForHistory(cid: string, opening: Opening): Promise<Element | null> {
  // An empty panel that never loaded may be the one that was left from before.
  let hasCome = false;
  for (let waited = 0; waited < LONGEST_WAIT_MS; waited += LOOK_EVERY_MS) {
    await wait(LOOK_EVERY_MS);
    if (hasLeft(opening)) throw new Error('Another conversation was opened');
    const panel = panelFor(cid);
    if (!panel) continue;
    const isLoading = find(TRANSFER.loading, panel) !== null;
    if (!isLoading && !find(TRANSFER.message, panel)) continue;
    hasCome = true;
    if (!isLoading) break;
    nudge(panel);
  }
  const panel = panelFor(cid);
  if (!panel) return null;
  for (const message of findAll(TRANSFER.message, panel)) memory.messageOwners.set(keyOf(message), cid);
  if (hasCome && !find(TRANSFER.loading, panel)) memory.openTransfer = undefined;
  return panel;
}

/** Nothing in the panel tells whose history it is. So the one that was asked for before has to come first. */
async function waitForFormerHistory(opening: Opening): Promise<void> {
  const former = memory.openTransfer;
  if (!former || former.cid === opening.cid) return;
  await waitForHistory(former.cid, opening);
  if (memory.openTransfer && Date.now() - former.clickedAt < LOST_AFTER_MS) {
    throw new Error("Another conversation's history is still on its way");
  }
}

async function readPanel(opening: Opening): Promise<SessionDetail> {
  const {cid} = opening;
  if (transferLink()) await waitForFormerHistory(opening);
  const link = transferLink();
  if (!link) throw new Error('Transfer history control not found');
  memory.openTransfer = {cid, clickedAt: Date.now()};
  link.click();

  const panel = await waitForHistory(cid, opening);
  if (!panel) throw new Error('History panel did not appear');
  return withMessages(opening.detail, findAll(TRANSFER.message, panel));
}

/** Null on any trouble. */
export async function transferHistoryOf(opening: Opening): Promise<SessionDetail | null> {
  try {
    const history = await readPanel(opening);
    log.info('messages read:', history.messages.length);
    return history;
  } catch (failure) {
    log.error(reasonOf(failure));
    return null;
  }
}

export async function extractTransferHistory(
  _nothing?: undefined,
  goOn?: GoOn,
): Promise<SessionDetail | null> {
  const opening = openVisit();
  goOn?.();
  if (opening) return transferHistoryOf(opening);
  log.error('Selected session not found');
  return null;
}
