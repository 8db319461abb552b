import ImageIcon from 'lucide-react-native/icons/image';
import Link2 from 'lucide-react-native/icons/link-2';
import {StyleSheet, Text, View, type StyleProp, type ViewStyle} from 'react-native';
import {useOwnBackStep} from '@/device/input/systemBack';
import {SelectionBox} from '@/messages/bubble/SelectionBox';
import {findOpenAnswer} from '@/state/chat/messages/messageRecords';
import type {MessageSource} from '@/state/chat/messages/messageSource';
import {useMessages} from '@/state/chat/messages/useChatMessages';
import {useSharingContext} from '@/state/sharing/SharingContext';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralPressable} from '@/ui/GeneralPressable';
import {useInsets} from '@/ui/useInsets';
import {useOneAtATime} from '@/ui/useOneAtATime';
import {openChatOf} from '../openChat';
import {COLUMN_WIDTH} from '../window/measures';
import {ToolbarButton} from './ToolbarButton';
import {useSelectAll} from './useSelectAll';
import {confirmedIds} from './useShareLink';
import {useStopPicking} from './useStopPicking';

interface ToolbarProps {
  source: MessageSource;
  onCreateLink: () => void;
}

function useBarColors(): ViewStyle {
  const {Colors} = useThemeContext();
  return {borderColor: Colors.BORDER_1, backgroundColor: Colors.GLASS_1};
}

/** The screen's header counts the picked messages and leads out of picking. */
export function PhoneSelectionToolbar(props: ToolbarProps) {
  const {bottom} = useInsets();
  return (
    <View style={[styles.bar, styles.row, useBarColors(), {paddingBottom: Math.max(bottom, 12)}]}>
      <UseButtons {...props} style={styles.equal} />
    </View>
  );
}

export function WideSelectionToolbar(props: ToolbarProps) {
  const cancel = useStopPicking();
  useOwnBackStep(cancel);
  return (
    <View role="toolbar" aria-label="所选消息" style={[styles.bar, useBarColors()]}>
      <View style={[styles.row, styles.column]}>
        <SelectAll source={props.source} />
        <View style={[styles.row, styles.atEnd]}>
          <ToolbarButton label="取消" onPress={cancel} style={styles.fitted} />
          <UseButtons {...props} style={styles.fitted} />
        </View>
      </View>
    </View>
  );
}

function SelectAll({source}: {source: MessageSource}) {
  const {Colors} = useThemeContext();
  const shown = useMessages(source, messages => messages.length);
  const picked = useNavigationContext(workspace => workspace.selectedMessages.length);
  const setSelectedMessages = useNavigationContext(workspace => workspace.setSelectedMessages);
  const selectAll = useSelectAll(source);
  const isAll = picked === shown;
  return (
    <GeneralPressable
      role="checkbox"
      aria-checked={isAll}
      hoverType="opacity"
      onPress={isAll ? () => setSelectedMessages([]) : selectAll}
      style={styles.all}
    >
      <SelectionBox isSelected={isAll} />
      <Text style={[styles.text, {color: Colors.TEXT_1}]}>全选</Text>
      <Text style={[styles.text, {color: Colors.TEXT_2}]}>{`${picked} / ${shown}`}</Text>
    </GeneralPressable>
  );
}

/** What can become of the picked messages. */
function UseButtons({source, onCreateLink, style}: ToolbarProps & {style: StyleProp<ViewStyle>}) {
  const chatId = useNavigationContext(workspace => workspace.selectedConversationId);
  const chatName = useNavigationContext(workspace => openChatOf(workspace)?.name ?? '');
  const selected = useNavigationContext(workspace => workspace.selectedMessages);
  const isForFavorite = useNavigationContext(workspace => workspace.chatFavoriteMode);
  const setChatFavoriteMode = useNavigationContext(workspace => workspace.setChatFavoriteMode);
  const createMessageFavorite = useNavigationContext(workspace => workspace.createMessageFavorite);
  const makeImage = useSharingContext(sharing => sharing.generateShareImageFromMessages);
  const isMakingImage = useSharingContext(sharing => sharing.shareImageGenerating);
  const [isKeeping, run] = useOneAtATime();
  // Half an answer is not passed on.
  const isUnfinished = useMessages(source, messages =>
    selected.includes(Number(findOpenAnswer(messages)?.id)),
  );
  const button = {style, isDisabled: selected.length === 0 || isUnfinished};

  const createImage = () => {
    const picked = new Set(selected);
    void makeImage(source.get().filter(({id}) => picked.has(Number(id))));
  };
  const createFavorite = async () => {
    const ids = confirmedIds(source.get(), selected);
    // What was picked stays for another try.
    if ((await createMessageFavorite(Number(chatId), ids, chatName)) !== null) setChatFavoriteMode(false);
  };

  if (isForFavorite)
    return (
      <ToolbarButton
        {...button}
        label="收藏所选对话"
        isPrimary
        isDisabled={button.isDisabled || isKeeping}
        isBusy={isKeeping}
        onPress={() => void run(createFavorite)}
      />
    );
  return (
    <>
      <ToolbarButton
        {...button}
        icon={ImageIcon}
        label="分享图片"
        isDisabled={button.isDisabled || isMakingImage}
        isBusy={isMakingImage}
        onPress={createImage}
      />
      <ToolbarButton {...button} icon={Link2} label="创建分享链接" isPrimary onPress={onCreateLink} />
    </>
  );
}

const styles = StyleSheet.create({
  bar: {paddingVertical: 12, paddingHorizontal: 16, borderTopWidth: 1},
  row: {flexDirection: 'row', columnGap: 12},
  column: {alignSelf: 'center', flexWrap: 'wrap', rowGap: 4, width: '100%', maxWidth: COLUMN_WIDTH - 32},
  atEnd: {flexShrink: 1, marginLeft: 'auto'},
  equal: {flex: 1},
  fitted: {flexShrink: 1, minWidth: 72, minHeight: 40, paddingHorizontal: 16},
  all: {flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 40, borderRadius: 8},
  text: {fontSize: 14, lineHeight: 20, fontVariant: ['tabular-nums']},
});
