import {useEffect, useMemo, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {ROUTES} from '@/core/constants';
import {useOpenThing} from '@/navigation/place/useOpenThing';
import {useStepBack} from '@/navigation/place/useStepBack';
import {useSimpleNavigation} from '@/navigation/simpleNavigation';
import {useEmailContext} from '@/state/email/EmailContext';
import {isEmailEnabled} from '@/state/email/emailSetting';
import {ScreenLayer} from '@/ui/layout/ScreenLayer';
import {useIsPageCompact} from '@/ui/layers/coveredPage';
import {EmailDetail} from './EmailDetail';
import {EmailList} from './EmailList';
import {EmailManagement} from './EmailManagement';

const SCREENS = {EmailDetail, EmailManagement};

/** Where mail is switched off, nothing leads here but an old address. */
export function EmailPage() {
  const openPath = useSimpleNavigation(router => router.navigate);
  useEffect(() => {
    if (!isEmailEnabled()) openPath(ROUTES.CHAT, {replace: true});
  }, [openPath]);
  return isEmailEnabled() ? <OpenEmailPage /> : null;
}

/** In a wide window the open mail alone: mailboxes and lists stand in the sidebar. */
function OpenEmailPage() {
  const isCompact = useIsPageCompact();
  const mailId = useEmailContext(email => email.selectedEmailId);
  const [last, setLast] = useState({isCompact, mailId: isCompact ? mailId : null, isOpenedInWide: false});
  // When the window gets narrow, a mail that was opened beside the list stays in view and covers that.
  if (last.isCompact !== isCompact)
    setLast({isCompact, mailId, isOpenedInWide: isCompact && mailId !== null && mailId !== last.mailId});
  return isCompact ? (
    <NarrowEmailPage firstRoute={last.isOpenedInWide ? 'EmailDetail' : undefined} />
  ) : (
    <EmailDetail />
  );
}

/** The list stays under the other two screens, and so keeps its place. */
function NarrowEmailPage({firstRoute}: {firstRoute: keyof typeof SCREENS | undefined}) {
  const [wanted, setRoute] = useState(firstRoute);
  // Back can lead to where no mail was open yet, also from one that was opened beside the list.
  const hasMail = useEmailContext(email => email.selectedEmailId !== null);
  const route = wanted === 'EmailDetail' && !hasMail ? undefined : wanted;
  const stepBack = useStepBack();
  const navigation = useMemo(
    () => ({navigate: setRoute, goBack: () => stepBack(() => setRoute(undefined))}),
    [stepBack],
  );
  const open = useMemo(() => ({key: route ?? 'list', isFirst: !route, route}), [route]);
  useOpenThing('mail screen', open, {show: shown => setRoute(shown.route)});
  const Screen = route && SCREENS[route];

  return (
    <View style={styles.page}>
      <ScreenLayer isCovered={!!Screen}>
        <EmailList navigation={navigation} />
      </ScreenLayer>
      {Screen && (
        <ScreenLayer>
          <Screen navigation={navigation} />
        </ScreenLayer>
      )}
    </View>
  );
}

const styles = StyleSheet.create({page: {flex: 1}});
