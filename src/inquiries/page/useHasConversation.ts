import {useNavigationContext} from '@/state/workspace/NavigationProvider';

/** Also true while the next inquirer is being looked up, so that nothing blinks between two. */
export const useHasConversation = (): boolean =>
  useNavigationContext(workspace => workspace.selectedAliInquirer !== null || workspace.aliMessageLoading);
