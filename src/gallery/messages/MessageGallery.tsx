import {ConversationSample} from './ConversationSample';
import {StreamedTextSample, TextKindSamples} from './MarkdownSamples';
import {MessageSurroundings} from './MessageSurroundings';
import {PreviewSamples, PromptSamples, ThinkingSamples} from './WorkSamples';

/** Everything that a message can show, with the stores that it reads. */
export function MessageGallery() {
  return (
    <MessageSurroundings>
      <ConversationSample />
      <ThinkingSamples />
      <PromptSamples />
      <PreviewSamples />
      <StreamedTextSample />
      <TextKindSamples />
    </MessageSurroundings>
  );
}
