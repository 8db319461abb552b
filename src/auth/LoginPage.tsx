import {ScrollView, StyleSheet, View} from 'react-native';
import {useLoginContext} from '@/state/login/LoginProvider';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {lazyComponent} from '@/ui/lazyComponent';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {useIsCompact} from '@/ui/useIsCompact';
import {FilingFooter} from './card/FilingFooter';
import {SignInCard} from './card/SignInCard';
import {useFragmentSignIn} from './card/useFragmentSignIn';
import {Login} from './Login';

const AccountQuestionPage = lazyComponent(
  async () => (await import('./card/AccountQuestionPage')).AccountQuestionPage,
);

/** Where the web and desktop builds sign in, and where links that bring a session arrive. */
export function LoginPage() {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const isHandingOver = useFragmentSignIn();
  const question = useLoginContext(login => login.accountQuestion);

  if (question) return <AccountQuestionPage question={question} />;
  if (isHandingOver) return <LoadingComponent isModal={false} />;
  if (isCompact) return <Login />;
  return (
    <ScrollView style={{backgroundColor: Colors.BG_2}} contentContainerStyle={styles.page}>
      <View style={styles.middle}>
        <SignInCard />
      </View>
      <FilingFooter />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  page: {flexGrow: 1},
  middle: {flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 16},
});
