import {useMemo} from 'react';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import type {QuickActions} from '../InquirerToolbar';
import type {JumpToChat} from './useInquirerChat';

/** Makes each action of the toolbar a jump with its prompt. The phone words the background check its own way. */
export function useQuickActions(
  jump: JumpToChat,
  openChat: () => void,
  investigation: '开始背调' | '客户背调',
): Required<Omit<QuickActions, 'isJumping'>> {
  const getPreBuildPrompt = useNavigationContext(workspace => workspace.getPreBuildPrompt);
  return useMemo(() => {
    const ask = (label: string) => () => jump(getPreBuildPrompt(label, 'ali') ?? '', openChat);
    const handleStartInvestigation = ask(investigation);
    const handleOptimizeContent = ask('优化文案');
    const handleDraftReply = ask('起草回复');
    return {
      onStartInvestigation: handleStartInvestigation,
      onOptimizeContent: handleOptimizeContent,
      onDraftReply: handleDraftReply,
      handleOpenChat: text => jump(text, openChat),
    };
  }, [getPreBuildPrompt, investigation, jump, openChat]);
}
