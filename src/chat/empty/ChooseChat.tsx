import type {MobileNavigation} from '@/navigation/navigate';
import {EmptyNote} from '@/ui/states/EmptyNote';
import {useBackToList} from '../useBackToList';
import {CHOOSE_CHAT_TEXT} from './WideEmptyState';

/** On a narrow screen, for whoever reads others' chats and has none of his own to begin. */
export function ChooseChat({navigation}: {navigation: MobileNavigation | null}) {
  const showList = useBackToList(navigation);
  return <EmptyNote text={CHOOSE_CHAT_TEXT} action={{text: '选择对话', onPress: showList}} />;
}
