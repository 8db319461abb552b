import type {ChatId} from '@/state/chat/types';
import type {ChatComposerRequest} from '@/state/customers/types';
import type {PanelTab} from '@/state/chat/panel/panelTabs';

/** What the content of a tab knows of the panel around it. */
export interface TabHost {
  /** The chat beside the panel, if there is one. */
  chatId: ChatId | undefined;
  onOpenTab: (tab: PanelTab) => void;
  onOpenChatComposer: (request: ChatComposerRequest) => void;
}
