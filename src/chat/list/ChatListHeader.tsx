import MessageCirclePlus from 'lucide-react-native/icons/message-circle-plus';
import {memo} from 'react';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {ms} from '@/ui/tokens';
import type {MobileNavigation} from '@/navigation/navigate';
import {IconButton} from '@/ui/controls/IconButton';
import {ListHeader, SearchButton, type ListSearch} from '@/ui/layout/ListHeader';
import {HeaderPointsBadge} from '../HeaderPointsBadge';

interface ChatListHeaderProps extends ListSearch {
  /** Absent for who only reads. */
  onNewChat: (() => void) | undefined;
  navigation?: MobileNavigation;
}

/** Each answer changes the list below it. */
export const ChatListHeader = memo(function ChatListHeader({
  query,
  onSearch,
  onNewChat,
  navigation,
}: ChatListHeaderProps) {
  const {Colors} = useThemeContext();
  return (
    <ListHeader
      title="对话"
      query={query}
      onSearch={onSearch}
      label="搜索对话"
      placeholder="搜索消息、询盘人、公司..."
      leftActions={
        <HeaderPointsBadge
          failureText="[MobileChatList] Failed to open credit page:"
          navigation={navigation}
        />
      }
      rightActions={
        <>
          <SearchButton onSearch={onSearch} />
          {onNewChat && (
            <IconButton aria-label="新对话" onPress={onNewChat}>
              <MessageCirclePlus size={ms(22)} color={Colors.TEXT_1} />
            </IconButton>
          )}
        </>
      }
    />
  );
});
