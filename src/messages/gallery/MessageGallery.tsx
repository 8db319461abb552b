import {ConversationSample} from './ConversationSample';
import {StreamedTextSample, TextKindSamples} from './MarkdownSamples';
import {MessageSurroundings} from './MessageSurroundings';

/** Everything that a message can show, with the stores that it reads. */
export function MessageGallery() {
  return (
    <MessageSurroundings>
      <ConversationSample />
      <StreamedTextSample />
      <TextKindSamples />
    </MessageSurroundings>
  );
}
