import {useLayoutEffect} from 'react';
import {StyleSheet, View} from 'react-native';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext, useWorkspaceStore} from '@/state/workspace/NavigationProvider';
import {palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {PhoneSelectionToolbar, WideSelectionToolbar} from './SelectionToolbar';
import {ShareLinkDialog} from './ShareLinkDialog';
import {ToolbarButton} from './ToolbarButton';
import {useShareLink} from './useShareLink';

interface MessageSharingProps {
  source: MessageSource;
  isSelecting: boolean;
  isWide: boolean;
}

/** What stands in the composer's place while messages are picked or a favourite is read, and the link that comes of it. */
export function MessageSharing({source, isSelecting, isWide}: MessageSharingProps) {
  const {link, messages, createLink, closeLink} = useShareLink();
  const isFavoriteMode = useNavigationContext(workspace => workspace.isFavoriteMode);
  const isSaved = useNavigationContext(workspace => isCreatedChat(workspace.selectedConversationId));
  const hasToolbar = isSaved || !isWide;
  // Without a toolbar nothing would lead out of picking, and the new chat would stay without its composer.
  const setChatSharingMode = useSharingContext(sharing => sharing.setChatSharingMode);
  useLayoutEffect(() => {
    if (isSelecting && !hasToolbar) setChatSharingMode(false);
  }, [hasToolbar, isSelecting, setChatSharingMode]);

  const Toolbar = isWide ? WideSelectionToolbar : PhoneSelectionToolbar;
  return (
    <>
      {isSelecting && hasToolbar && (
        <View style={styles.place}>
          {isFavoriteMode ? <BackToChat /> : <Toolbar source={source} onCreateLink={createLink} />}
        </View>
      )}
      <ShareLinkDialog link={link} messages={messages} onClose={closeLink} />
    </>
  );
}

/** From a favourite to the whole chat that it was taken from. */
function BackToChat() {
  const {bottom} = useInsets();
  const store = useWorkspaceStore();
  const [isSeeking, run] = useOneAtATime();
  async function goBack() {
    const {selectedConversationId, selectedGroupId, openConversation, setIsFavoriteMode} = store.getState();
    const isWished = () => store.getState().selectedGroupId === selectedGroupId;
    // A favourite outlives its chat.
    if (await openConversation(selectedConversationId, isWished)) setIsFavoriteMode(false);
  }
  return (
    <View style={[styles.foot, {paddingBottom: bottom + 24}]}>
      <ToolbarButton
        label="返回原对话"
        isPrimary
        onPress={() => void run(goBack)}
        isBusy={isSeeking}
        style={styles.back}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  // Over the messages, as the composer is: they stay where they are while the two take turns.
  place: {position: 'absolute', left: 0, right: 0, bottom: 0, zIndex: 20, backgroundColor: palette.bg_2},
  foot: {alignItems: 'center', paddingTop: 12, paddingHorizontal: 16},
  back: {width: 319, maxWidth: '100%'},
});
