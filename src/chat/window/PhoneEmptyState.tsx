import {ScrollView, StyleSheet, Text, View} from 'react-native';
import {MembershipPromoBubble} from '@/credits/MembershipPromoBubble';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {useResponsive} from '@/ui/responsive';
import {TapAwayView} from '@/ui/TapAwayView';
import {font, ms} from '@/ui/tokens';
import {useNavigationContext} from '@/state/workspace/NavigationProvider';
import {useChatContext} from '@/state/chat/ChatProvider';
import {useMembershipCentre} from '@/credits/useMembershipCentre';
import {Greeting} from './Greeting';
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

/** Speaks out of the assistant's avatar below it. It takes room only while it has something to offer. */
function Promotion() {
  const {width} = useResponsive();
  const openMembershipCentre = useMembershipCentre();
  const isMember = useNavigationContext(({userInfo}) =>
    Boolean(userInfo?.org_id && userInfo.org_status === 'active'),
  );
  if (isMember) return null;
  return (
    <View style={[styles.promotion, {width: Math.min(Math.max(width - 16, ms(270)), ms(370))}]}>
      <MembershipPromoBubble onPressCta={openMembershipCentre} pointerLeft={ms(37.575 / 2 + 2)} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: {flex: 1},
  content: {gap: 16, paddingTop: ms(5) + 16, paddingHorizontal: 16, paddingBottom: ms(300)},
  promotion: {marginLeft: ms(-8)},
  question: {fontSize: font.sm, lineHeight: ms(20)},
});
