import type {InquiryMessage} from '@/state/workspace/inquiries/types';

/** What the view of each kind of message is given. */
export interface ContentProps {
  message: InquiryMessage;
}
