import {Image as ImageIcon, Link2, type LucideIcon} from 'lucide-react-native';
import {ActivityIndicator, StyleSheet, Text, View} from 'react-native';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {font, ms} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import {ShareLinkDialog} from './ShareLinkDialog';
import {useShareLink} from './useShareLink';

/** What can be done with the picked messages, and the link that comes of it. */
export function MessageSharing({isSelecting}: {isSelecting: boolean}) {
  const {link, createLink, closeLink} = useShareLink();
  return (
    <>
      {isSelecting && <SelectionToolbar onCreateLink={createLink} />}
      <ShareLinkDialog link={link} onClose={closeLink} />
    </>
  );
}

function SelectionToolbar({onCreateLink}: {onCreateLink: () => void}) {
  const {Colors} = useThemeContext();
  const {bottom} = useInsets();
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const selected = useNavigationContext(workspace => workspace.selectedMessages);
  const getMessages = useChatContext(chat => chat.getMessagesFromMemory);
  const makeImage = useSharingContext(sharing => sharing.generateShareImageFromMessages);
  const isMakingImage = useSharingContext(sharing => sharing.shareImageGenerating);
  const isEmpty = selected.length === 0;

  const createImage = () => {
    const picked = new Set(selected);
    void makeImage(getMessages(chatId).filter(({id}) => picked.has(Number(id))));
  };

  return (
    <View
      style={[
        styles.bar,
        {paddingBottom: Math.max(bottom, 12), borderColor: Colors.BORDER_1, backgroundColor: Colors.GLASS_1},
      ]}
    >
      <ToolbarButton
        icon={ImageIcon}
        label="分享图片"
        isDisabled={isEmpty || isMakingImage}
        isBusy={isMakingImage}
        onPress={createImage}
      />
      <ToolbarButton
        icon={Link2}
        label="创建分享链接"
        isPrimary
        isDisabled={isEmpty}
        onPress={onCreateLink}
      />
    </View>
  );
}

interface ToolbarButtonProps {
  icon: LucideIcon;
  label: string;
  isPrimary?: boolean;
  isDisabled: boolean;
  isBusy?: boolean;
  onPress: () => void;
}

function ToolbarButton({
  icon: ButtonIcon,
  label,
  isPrimary = false,
  isDisabled,
  isBusy = false,
  onPress,
}: ToolbarButtonProps) {
  const {Colors} = useThemeContext();
  const ink = isPrimary ? '#ffffff' : Colors.TEXT_1;
  const surface = isPrimary
    ? {backgroundColor: Colors.BRAND_1, borderColor: Colors.BRAND_1}
    : {backgroundColor: Colors.BG_1, borderColor: Colors.BORDER_2};
  return (
    <GeneralPressable
      disabled={isDisabled}
      aria-busy={isBusy}
      onPress={onPress}
      style={[styles.button, surface]}
    >
      {isBusy ? <ActivityIndicator size={ms(18)} color={ink} /> : <ButtonIcon size={ms(18)} color={ink} />}
      <Text numberOfLines={1} style={[styles.label, {color: ink}]}>
        {label}
      </Text>
    </GeneralPressable>
  );
}

const styles = StyleSheet.create({
  bar: {flexDirection: 'row', gap: 12, paddingTop: 12, paddingHorizontal: 16, borderTopWidth: 1},
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 12,
    borderRadius: 12,
    borderWidth: 1,
  },
  label: {flexShrink: 1, fontSize: font.sm, lineHeight: ms(20), fontWeight: '500'},
});
