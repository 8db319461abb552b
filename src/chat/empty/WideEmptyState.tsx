import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {isCreatedChat} from '@/state/chat/messages/messageRecords';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useRowsInView} from '@/state/workspace/rowsInView';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {font, ms} from '@/ui/tokens';
import {Greeting} from './Greeting';
import {COLUMN_WIDTH, HEADER_ROOM} from '../window/measures';
import {Promotion} from './Promotion';
import {SamplePrompts} from './SamplePrompts';

export const CHOOSE_CHAT_TEXT = '请选择一个对话进行查看';

interface WideEmptyStateProps {
  isUnderHeader: boolean;
  /** The user reads what others have asked, and asks nothing. */
  isLookingOn: boolean;
}

/** What a wide chat without messages shows above its composer. Give it the chat's id as its key. */
export function WideEmptyState({isUnderHeader, isLookingOn}: WideEmptyStateProps) {
  const {Colors} = useThemeContext();
  const isFavoriteMode = useNavigationContext(workspace => workspace.isFavoriteMode);
  if (isFavoriteMode || isLookingOn) {
    return (
      <View style={styles.middle}>
        <ChooseFromList isFavoriteMode={isFavoriteMode} />
      </View>
    );
  }
  return (
    <View style={[styles.column, isUnderHeader && styles.underHeader]}>
      <View style={styles.greeting}>
        <Promotion isWide />
        <Greeting />
      </View>
      <Text style={[styles.line, {color: Colors.TEXT_2}]}>今天可以帮你做点什么？你可以尝试问我：</Text>
      <ScrollView
        showsVerticalScrollIndicator={false}
        style={styles.prompts}
        contentContainerStyle={styles.shadowRoom}
      >
        <SamplePrompts isVisible isCentered />
      </ScrollView>
    </View>
  );
}

/** An empty list says itself why there is nothing to choose. */
function ChooseFromList({isFavoriteMode}: {isFavoriteMode: boolean}) {
  const {Colors} = useThemeContext();
  const groups = useNavigationContext(workspace => workspace.favoriteChatGroups);
  const chats = useRowsInView(useNavigationContext(workspace => workspace.conversations));
  const hasChoice = isFavoriteMode ? groups.length > 0 : chats.some(({id}) => isCreatedChat(id));
  return (
    hasChoice && (
      <Text style={[styles.line, {color: Colors.TEXT_2}]}>
        {isFavoriteMode ? '请选择一个收藏会话进行查看' : CHOOSE_CHAT_TEXT}
      </Text>
    )
  );
}

const styles = StyleSheet.create({
  middle: {...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center'},
  column: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: '58%',
    alignSelf: 'center',
    justifyContent: 'flex-end',
    gap: 16,
    width: '100%',
    maxWidth: COLUMN_WIDTH,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 24,
  },
  underHeader: {paddingTop: 8 + HEADER_ROOM},
  greeting: {alignSelf: 'center', maxWidth: '100%'},
  // In a low window they give way, so that nothing above them leaves it.
  prompts: {flexGrow: 0, margin: -12},
  shadowRoom: {padding: 12},
  line: {fontSize: font.sm, lineHeight: ms(20), textAlign: 'center'},
});
