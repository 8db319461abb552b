import {AppStores} from '@/app/AppStores';
import {ConversationSample} from './ConversationSample';
import {StreamedTextSample, TextKindSamples} from './MarkdownSamples';
import {PreviewSamples, PromptSamples, ThinkingSamples} from './WorkSamples';

/** Everything that a message can show, with the stores that it reads. */
export function MessageGallery() {
  return (
    <AppStores>
      <ConversationSample />
      <ThinkingSamples />
      <PromptSamples />
      <PreviewSamples />
      <StreamedTextSample />
      <TextKindSamples />
    </AppStores>
  );
}
