import {registerRootComponent} from 'expo';
import {reportWarningsAndErrors, startCrashReports} from '@/app/crashReports';
import {wakeBackendWhenInFront} from '@/app/wakeBackend';
import {isAuthorisationWindow} from '@/device/browsing/authorisationWindow';
import {letArrowsChoose} from '@/device/repairs/arrowKeys';
import {copyTextsAsMeant} from '@/device/repairs/copiedTexts';
import {refuseDroppedFiles} from '@/device/repairs/droppedFiles';
import {switchFontScalingOff} from '@/device/repairs/fontScaling';
import {printWholeTexts} from '@/device/repairs/printing';
import {makeLayoutEventsQuick} from '@/device/repairs/quickLayoutEvents';
import {dropStrayPresses} from '@/device/repairs/strayPresses';
import {letSpaceKeyPress} from '@/device/repairs/spaceKey';
import {letKeysScrollTexts} from '@/device/repairs/textKeys';
import {showWholeTextsOnHover} from '@/device/repairs/wholeTexts';
import {isInInboxFrame} from '@/onetalk/sites';

reportWarningsAndErrors();
void startCrashReports();
switchFontScalingOff();
makeLayoutEventsQuick();
dropStrayPresses();
refuseDroppedFiles();
letSpaceKeyPress();
letArrowsChoose();
letKeysScrollTexts();
copyTextsAsMeant();
printWholeTexts();
showWholeTextsOnHover();
wakeBackendWhenInFront();

// Loaded after the above, so that the screens already draw with it.
// The gallery shows the building blocks of the screens; it is built by a script of its own and no part of the app.
const {Root} = process.env.EXPO_PUBLIC_GALLERY
  ? {Root: require('@/gallery/AppGallery').AppGallery}
  : process.env.EXPO_PUBLIC_APP_FORM === 'web'
    ? // A window that only carries a token back to its opener must neither sign in with it nor move on.
      {Root: isAuthorisationWindow() ? () => null : require('@/web/WebApp').WebApp}
    : // A server without the inbox's stand-in answers its frame with the app, which would then run twice.
      {Root: isInInboxFrame() ? () => null : require('@/app/App').RootApp};
registerRootComponent(Root);
