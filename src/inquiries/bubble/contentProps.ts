import type {AliMessage} from '@/state/workspace/types';

/** What the view of each kind of message is given. */
export interface ContentProps {
  message: AliMessage;
}
