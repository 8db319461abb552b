import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {TapAwayView} from '@/ui/layout/TapAwayView';
import {font, ms} from '@/ui/tokens';
import {useChatContext} from '@/state/chat/ChatProvider';
import {Greeting} from './Greeting';
import {Promotion} from './Promotion';
import {SamplePrompts} from './SamplePrompts';

/** What a chat without messages shows. Give it the chat's id as its key. */
export function PhoneEmptyState() {
  const {Colors} = useThemeContext();
  const isWriting = useChatContext(chat => chat.inputFocused);
  const question = isWriting ? '今天可以帮你做点什么？' : '今天可以帮你做点什么？你可以尝试问我：';
  return (
    <TapAwayView style={styles.page}>
      <ScrollView
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={styles.content}
      >
        <View>
          <Promotion />
          <Greeting />
        </View>
        <Text style={[styles.question, {color: Colors.TEXT_2}]}>{question}</Text>
        <SamplePrompts isVisible={!isWriting} />
      </ScrollView>
    </TapAwayView>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  content: {gap: 16, paddingTop: ms(5) + 16, paddingHorizontal: 16, paddingBottom: ms(300)},
  question: {fontSize: font.sm, lineHeight: ms(20)},
});
