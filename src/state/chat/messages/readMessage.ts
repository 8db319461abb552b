import {
  aFlag,
  aNumber,
  asItCame,
  aText,
  aTextOrNumber,
  each,
  isRecord,
  listOf,
  needed,
  orElse,
  recordOf,
  type Reader,
} from '@/core/readers';
import type {
  ChatFile,
  ChatMessage,
  ChatMessageType,
  ComposerQuote,
  InterruptOption,
  InterruptPayload,
  InterruptResumeValue,
  PointsDetail,
} from '../types';

const readFacts: Reader<InterruptOption['tags']> = value =>
  isRecord(value)
    ? (Object.fromEntries(
        Object.entries(value).filter(([, fact]) => aTextOrNumber(fact) !== undefined),
      ) as InterruptOption['tags'])
    : undefined;

const readOption = recordOf<InterruptOption>({
  label: orElse(aText, ''),
  // It goes back to the server as it came.
  value: asItCame,
  credit: aNumber,
  tags: readFacts,
});

export const readInterrupt = recordOf<InterruptPayload>({
  ...each(aText, 'message', 'remember_label', 'approval_scope'),
  ...each(aFlag, 'allow_text_input', 'allow_reject', 'allow_remember_today', 'is_refused'),
  ...each(aTextOrNumber, 'approval_id', 'start_index'),
  options: listOf(readOption),
  resume_value: value => (isRecord(value) ? (value as InterruptResumeValue) : undefined),
});

export const readPointsDetails = listOf(
  recordOf<PointsDetail>({title: orElse(aText, ''), points: orElse(aNumber, 0)}),
);

export const readChatFile = recordOf<ChatFile>({key: needed(aText), mime_type: orElse(aText, '')});

export const readQuote = recordOf<ComposerQuote>({
  type: asItCame,
  id: needed(aNumber),
  display_name: orElse(aText, ''),
});

/** Also reads the part of a message that an event lays over the whole. */
export const readMessage = recordOf<ChatMessage>({
  id: needed(aTextOrNumber),
  // A kind that this version does not know shows nothing.
  type: asItCame<ChatMessageType>,
  ...each(aText, 'message', 'status', 'created_at', 'tool_text', 'ali_inquirer_id'),
  ...each(aText, 'report_preview_markdown', 'report_markdown', 'report_key', 'report_name'),
  ...each(
    aFlag,
    'waiting',
    'isFirst',
    'thinking',
    'isGenerating',
    'tool_generating',
    'bind_needed',
    'report_generating',
    'lacks_buyer_news',
    'lacks_buyer_history',
  ),
  ...each(aNumber, 'chat_id', 'thinking_seconds'),
  files: listOf(readChatFile),
  quotes: listOf(readQuote),
  // An unreadable question keeps its place: answers name their question by it.
  interrupts: listOf(orElse(readInterrupt, null)),
  actions: listOf(aText),
  total_points: aTextOrNumber,
  points_details: readPointsDetails,
  feedback_type: asItCame,
});
