import {useMemo} from 'react';
import type {ChatCard, CompanyBasicSummary, MessageId, ReportAction} from '@/state/chat/types';
import {emitCrossPlatformEvent} from '@/core/eventBus';
import {useOpenCompany} from '@/state/destinations/useOpenCompany';
import {useOpenProspectList} from '@/state/destinations/useOpenProspectList';
import type {ChatMessageBubbleProps} from './props';

/** The message that has brought something, and where it is shown. */
export interface ResultOrigin extends Pick<ChatMessageBubbleProps, 'mobileNavigation' | 'mode'> {
  messageId: MessageId;
  chatId: number;
}

type Company = Pick<CompanyBasicSummary, 'id' | 'display_name' | 'title'>;

/**
 * Opens what an answer has brought: on phones as a screen above the chat, on wide screens beside it.
 * The functions stay the same while the answer grows.
 */
export function useResultOpener({messageId: mid, chatId, mobileNavigation, mode}: ResultOrigin) {
  const openProspectList = useOpenProspectList(mobileNavigation);
  const showCompany = useOpenCompany(mobileNavigation);

  return useMemo(
    () => ({
      openReport({key, name}: Pick<ReportAction, 'key' | 'name'>) {
        emitCrossPlatformEvent('chat:reportPreviewOpen', {
          chatId,
          mid,
          reportKey: key || undefined,
          reportName: name || undefined,
          isAsked: true,
        });
      },
      // The customer book is its owner's: a visitor of a share link has no way into it.
      ...(mode !== 'sharing' && {
        openChatCard: ({id, title}: ChatCard) => openProspectList({chatCardId: id, chatId, name: title}),
        openCompany: ({id, display_name, title}: Company) =>
          showCompany({companyId: id, chatId, title: display_name || title}),
      }),
    }),
    [mid, chatId, mode, openProspectList, showCompany],
  );
}
