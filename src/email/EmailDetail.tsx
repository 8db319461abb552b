import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import {useEffect, type PropsWithChildren} from 'react';
import {ScrollView, StyleSheet, View} from 'react-native';
import {canBeWhole} from '@/device/views/ForeignHtml';
import {MOBILE_ROUTES} from '@/navigation/mobileRoutes';
import {useIsInFront} from '@/navigation/useIsInFront';
import {useEmailContext} from '@/state/email/EmailProvider';
import {shownListKey} from '@/state/email/pages';
import {useThemeContext} from '@/ui/ColorThemeProvider';
import {GeneralMobileHeader} from '@/ui/layout/GeneralMobileHeader';
import {useResponsive} from '@/ui/responsive';
import {EmptyState} from '@/ui/states/EmptyState';
import {LoadingComponent} from '@/ui/states/LoadingComponent';
import {ms, palette} from '@/ui/tokens';
import {useInsets} from '@/ui/useInsets';
import {isLowWindow, useIsCompact} from '@/ui/useIsCompact';
import {Attachments} from './detail/Attachments';
import {MailBody} from './detail/MailBody';
import {MailHeading} from './detail/MailHeading';
import {useOpenMail} from './detail/useOpenMail';
import {MailRefusal} from './list/MailRefusal';
import type {MailScreenProps} from './mailNavigation';

/** The message that the store has selected. */
export function EmailDetail({navigation}: MailScreenProps) {
  const {Colors} = useThemeContext();
  const isCompact = useIsCompact();
  const movesWhole = useResponsive(isLowWindow) && canBeWhole;
  const {bottom} = useInsets();
  const {id, mail, isGone, refusal, phase, readAgain} = useOpenMail();
  const isInFront = useIsInFront();
  const isChosen = useEmailContext(email => email.selectedEmailId !== null);
  // Its mailbox was unbound, here or elsewhere.
  useEffect(() => {
    if (isInFront && !isChosen) navigation?.goBack();
  }, [isChosen, isInFront, navigation]);
  // Known before the mail is here.
  const listedSubject = useEmailContext(
    email => email.emailList[shownListKey(email)]?.find(row => row.id === id)?.subject,
  );

  return (
    <View style={[styles.screen, {paddingBottom: bottom}]}>
      <GeneralMobileHeader
        title={mail?.subject ?? listedSubject}
        titleStyle={!isCompact && styles.wideTitle}
        minHeight={ms(45)}
        backIcon={<ChevronLeft size={ms(24)} color={Colors.TEXT_1} />}
        showBackButton={isCompact}
        onBackPress={() => navigation?.goBack()}
      />
      <MailRefusal
        refusal={refusal}
        onHelp={navigation && (() => navigation.navigate(MOBILE_ROUTES.EMAIL.MANAGEMENT))}
      />
      {mail && id !== null ? (
        <Whole isMoving={movesWhole}>
          <MailHeading mail={mail} />
          <MailBody mail={mail} isWhole={movesWhole} />
          {mail.attachments.length > 0 && <Attachments mailId={id} attachments={mail.attachments} />}
        </Whole>
      ) : phase === 'unread' ? (
        <LoadingComponent isModal={false} displayText="邮件内容加载中..." />
      ) : (
        <EmptyState
          phase={phase}
          isRefused={refusal !== ''}
          text={isGone ? '该邮件已被删除或移动' : '无邮件内容'}
          onRetry={readAgain}
        />
      )}
    </View>
  );
}

/** In a low window a mail moves with its heading and attachments, elsewhere between them. */
const Whole = ({isMoving, children}: PropsWithChildren<{isMoving: boolean}>) =>
  isMoving ? <ScrollView>{children}</ScrollView> : children;

const styles = StyleSheet.create({
  screen: {flex: 1, backgroundColor: palette.bg_1},
  wideTitle: {maxWidth: '80%'},
});
