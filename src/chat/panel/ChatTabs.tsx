import {memo, useCallback} from 'react';
import {PanelTabs} from '@/customers/panel/PanelTabs';
import {useChatContext} from '@/state/chat/ChatProvider';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import type {ChatId, ChatMode} from '@/state/chat/types';
import type {ChatComposerRequest} from '@/state/customers/types';
import type {PanelStore} from '@/state/chat/panel/panelStore';
import {ChatReport} from '../window/ChatReport';

interface ChatTabsProps {
  store: PanelStore;
  chatId: ChatId | undefined;
  source: MessageSource;
  mode: ChatMode;
  isSending: boolean;
  /** Told in which chat the user asks about what is shown. */
  onAsk?: (chatId: ChatId) => void;
}

/** What the panel beside a chat shows. */
export default memo(function ChatTabs({source, mode, onAsk, ...panel}: ChatTabsProps) {
  const enqueueComposerIntent = useChatContext(chat => chat.enqueueComposerIntent);
  const openComposer = useCallback(
    ({presetMessage, ...request}: ChatComposerRequest) =>
      enqueueComposerIntent({...request, presetChatInput: presetMessage, onFound: onAsk}),
    [enqueueComposerIntent, onAsk],
  );
  return (
    <PanelTabs
      {...panel}
      onOpenChatComposer={openComposer}
      renderReport={({messageId, reportKey}, onClose) => (
        <ChatReport
          source={source}
          mode={mode}
          messageId={messageId}
          explicitReportKey={reportKey}
          onClose={onClose}
        />
      )}
    />
  );
});
