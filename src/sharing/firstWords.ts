import {markdownToPlainText} from '@/markdown/plainText';
import {extractShownActions} from '@/state/chat/actions/messageActions';
import type {ChatMessage} from '@/state/chat/types';

/** More than any line shows. A long report is not read to its end for them. */
const ENOUGH = 400;

/** How a message begins, in one line. */
export const firstWords = ({message = ''}: Pick<ChatMessage, 'message'>): string =>
  markdownToPlainText(message.slice(0, ENOUGH)).replace(/\s+/g, ' ').trim();

/** A visitor sees the names of these and has no way into them: the customer book is its owner's. */
export const holdsCompanies = (message: ChatMessage): boolean =>
  extractShownActions(message).some(({type}) => type === 'chat_card' || type === 'company_basic');

/** A visitor may read these to their end, and much in them may be meant for its owner alone. */
export const holdsReports = (message: ChatMessage): boolean =>
  extractShownActions(message).some(action => action.type === 'report' && !!action.key);
