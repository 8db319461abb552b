import {ConversationSample} from './ConversationSample';
import {StreamedTextSample, TextKindSamples} from './MarkdownSamples';
import {PreviewSamples, PromptSamples, ThinkingSamples} from './WorkSamples';

/** Everything that a message can show. */
export function MessageGallery() {
  return (
    <>
      <ConversationSample />
      <ThinkingSamples />
      <PromptSamples />
      <PreviewSamples />
      <StreamedTextSample />
      <TextKindSamples />
    </>
  );
}
